#pragma once

#include <string>
#include <vector>

#include "foundation/config/Guild.h"
#include "records/guild/Guild.h"
#include "sandbox/world/Calendar.h"

// The guild boss is up from Monday to Wednesday and from Friday to Sunday. In each of these runs
// every guild begins at the first level.
namespace Sandbox {

class Server;

struct BossShare {
  int64_t Damage = 0, Time = 0;
  int32_t Fights = 0;
  FIELDS(Damage, Time, Fights)
};

// How far a guild has come.
struct GuildBossFight {
  int32_t LevelIndex = 0;
  int64_t Wounds = 0, Damage = 0, Time = 0;
  Map<std::string, BossShare> Shares = kEmpty;  // by role id
  FIELDS(LevelIndex, Wounds, Damage, Time, Shares)

  const UnionBossConfig& Level() const;
  bool IsAtLastLevel() const;
  int64_t Health() const { return Level().Hp - Wounds; }
  // Returns whether the level has fallen. Then the next one comes; the last one rises again.
  bool Wound(UnionData& guild, const UnionMembersData& member, int64_t damage, int64_t time);
};

struct BossRun {
  int64_t Start = 0, End = 0, PlayedUntil = 0;
  Map<std::string, GuildBossFight> Fights = kEmpty;  // by guild id
  FIELDS(Start, End, PlayedUntil, Fights)

  bool IsRunning() const { return Time::UnixSeconds() >= Start; }
};

// The run in progress or else the next one, with the rivals' fights up to now. The prizes of one
// that has ended are sent first.
BossRun& CurrentBossRun(Server& server);

struct BossPlace {
  std::string id;  // of a guild or a player
  int64_t damage = 0, time = 0;
};
// Both have the most damage first, and leave out who has dealt none.
std::vector<BossPlace> RankGuilds(Server& server, const BossRun& run);
std::vector<BossPlace> RankFighters(const BossRun& run);

}  // namespace Sandbox
