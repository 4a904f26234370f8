/*
 * Holds the trial's calculations, apart from any screen. Clock turns remaining seconds into
 * deadlines, and BossChain keeps the health of one boss after another. Hit lowers that health and
 * returns the bar's moves in playing order, built from FrontLayer before and after the damage.
 */
#include "features/guildtrial/TrialRules.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "foundation/config/Guild.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/guild/GuildTrial.h"

namespace GuildTrial {

std::string BossName(int32_t configId) {
  if (!Lookup<UnionChallengeLevelConfig>(configId)) return "";
  return Utils::TextOf("UnionConfig", configId, "_challenge_monster_name");
}

std::string DamageShareText(float share) { return Utils::ShareText(share); }

// With a start of 1000, 60 seconds of fights and 30 for rewards, the ends are 1060 and 1090.
// `rewardEnd` reads `challengeEnd`, so it must stay declared after it.
Clock::Clock(const UnionChallengeData& state, int64_t start)
    : hasChallenge(state.ChallengeRemainTime > 0),
      buffEnd(start + state.BuffLastTime),
      challengeEnd(start + std::max<int64_t>(state.ChallengeRemainTime, 0)),
      rewardEnd(challengeEnd + std::max<int64_t>(state.RewardRemainTime, 0)) {}

int64_t Clock::BuffSecondsLeft(int64_t now) const { return std::max<int64_t>(buffEnd - now, 0); }

int64_t Clock::ChallengeSecondsLeft(int64_t now) const {
  return std::max<int64_t>(challengeEnd - now, 0);
}

BossChain::BossChain(std::vector<Ptr<UnionChallengeLevelConfig>> bosses, int64_t firstHp)
    : monsterConfigs(std::move(bosses)) {
  if (monsterConfigs.empty()) return;
  startHp = currentHp = std::max<int64_t>(std::min(firstHp, monsterConfigs[0]->Hp), 0);
}

Layer BossChain::FrontLayer() const {
  if (currentHp < 1) return {};
  const UnionChallengeLevelConfig& boss = *monsterConfigs[bossIndex];
  int64_t maxHpPreBar = std::max<int64_t>(boss.Hp / std::max(boss.HpBarCount, 1), 1);
  // Counting from 1 keeps a full layer full. With 250 in a layer, a health of 500 gives 499 % 250
  // + 1 = 250, and 501 gives 1.
  int64_t currentHpInBar = (currentHp - 1) % maxHpPreBar + 1;
  return {currentHpInBar, maxHpPreBar, currentHp <= maxHpPreBar};
}

int32_t BossChain::Boxes() const {
  if (monsterConfigs.empty()) return 0;
  const UnionChallengeLevelConfig& boss = *monsterConfigs[bossIndex];
  // Boxes already due at `startHp` are taken off, so a fight that begins with a wounded boss
  // counts only its own.
  return beforeBoxCount + TrialBoxesAt(boss, currentHp) - TrialBoxesAt(boss, startHp);
}

std::vector<BarMove> BossChain::Hit(int64_t damage) {
  if (damage < 1 || currentHp < 1) return {};
  Layer emptied = FrontLayer();
  // However many layers the damage crosses, the bar empties one and goes straight to the last.
  // With layers of 250, a hit of 400 on 600 empties the front 100, then shows 200 of 250.
  bool leavesLayer = damage >= emptied.hp && !emptied.isLast;
  emptied.hp = 0;
  currentHp = std::max<int64_t>(currentHp - damage, 0);

  std::vector<BarMove> moves;
  if (leavesLayer) moves.push_back({emptied, false});
  moves.push_back({FrontLayer(), leavesLayer});
  if (currentHp > 0 || bossIndex + 1 == monsterConfigs.size()) return moves;

  // Must come before the index moves on, because Boxes reads the dead boss and its `startHp`.
  beforeBoxCount = Boxes();
  startHp = currentHp = monsterConfigs[++bossIndex]->Hp;
  moves.push_back({FrontLayer(), true});
  return moves;
}

}  // namespace GuildTrial
