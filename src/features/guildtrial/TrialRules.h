#pragma once

#include <string>
#include <vector>

#include "engine/base/Shared.h"

struct UnionChallengeData;
struct UnionChallengeLevelConfig;

namespace GuildTrial {

// The name of a row of UnionChallengeLevelConfig, or an empty text when there is no such row.
std::string BossName(int32_t configId);

// 0.456 is "46%"; below one percent there are up to two decimals.
std::string DamageShareText(float share);

// The trial's times as deadlines, so that they run on while the game is in the background.
class Clock {
 public:
  Clock() = default;
  // `start` is the Unix time from which the state's seconds count.
  Clock(const UnionChallengeData& state, int64_t start);

  int64_t BuffSecondsLeft(int64_t now) const;
  int64_t ChallengeSecondsLeft(int64_t now) const;
  // The challenge period's last second still reads "00:00", although nobody can fight in it.
  bool IsSettling(int64_t now) const { return !hasChallenge || now > challengeEnd; }
  bool IsOver(int64_t now) const { return now > rewardEnd; }

 private:
  bool hasChallenge = false;
  int64_t buffEnd = 0, challengeEnd = 0, rewardEnd = 0;
};

// The layer of a boss's health bar that is in front.
struct Layer {
  int64_t hp = 0, size = 1;
  bool isLast = true;  // no further layer lies under it

  float Ratio() const { return float(double(hp) / double(size)); }
  int64_t Percent() const { return int64_t(double(hp) * 100 / double(size)); }
};

// One motion of the bar: to the layer, which with `isNewLayer` first replaces the one before.
struct BarMove {
  Layer to;
  bool isNewLayer = false;
};

// The health of the bosses of one fight, and the boxes that the fight has earned.
class BossChain {
 public:
  BossChain() = default;
  BossChain(std::vector<Ptr<UnionChallengeLevelConfig>> bosses, int64_t firstHp);

  // Damage beyond a death is lost, and the next boss is there at once. Returns how the bar follows.
  std::vector<BarMove> Hit(int64_t damage);
  Layer FrontLayer() const;
  int32_t Boxes() const;
  int64_t Health() const { return currentHp; }  // of the boss that fights now

 private:
  std::vector<Ptr<UnionChallengeLevelConfig>> monsterConfigs;
  size_t bossIndex = 0;
  int64_t startHp = 0, currentHp = 0;  // of the current boss
  int32_t beforeBoxCount = 0;          // from those that have died
};

}  // namespace GuildTrial
