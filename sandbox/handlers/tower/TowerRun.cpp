/*
 * Keeps one tower run per player and starts it over when the day changes. Callers reach the run
 * through TowerRunOf, which compares the stored day with today's before it hands out the record,
 * so there is no separate reset step. The levels exist twice, in the run and in the player's
 * state, and MirrorTowerLevels brings the second in line with the first.
 */
#include "sandbox/handlers/tower/TowerRun.h"

#include <algorithm>

#include "foundation/config/Campaign.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Limits.h"

namespace Sandbox {
namespace {

struct TowerDay {
  int64_t number = 0;  // of the day on which the run began
  FIELDS(number)
};

Arrival showTowerLevels(MirrorTowerLevels);

Veteran climbTower([](Player& player) {
  DungeonInfoData& run = TowerRunOf(player);
  run.MaxLevelId = run.CurrentLevelId = 10023;
  for (int32_t id : {10002, 10004, 10015, 10026}) run.Additions.push_back(MakeRunBuff(id));
  run.AdditionNum = run.AdditionSelectedNum = int32_t(run.Additions.size());
  MirrorTowerLevels(player);
});

}  // namespace

DungeonInfoData& TowerRunOf(Player& player) {
  auto& run = player.Own<DungeonInfoData>("TowerRun");
  int64_t& day = player.Own<TowerDay>("TowerDay").number;
  // A stored day that lies ahead also restarts the run; otherwise it would stay until the calendar
  // caught up.
  if (day < Today().number || LiesAhead(day)) {
    day = Today().number;
    // Read before the run is cleared, since the best level outlives the day. A value below 10001
    // is raised to it.
    int32_t best = std::max(run.MaxLevelId, kFirstTowerLevel);
    run = {};
    run.RoleId = player.id;
    run.MaxLevelId = best;
    run.CurrentLevelId = kFirstTowerLevel;
  }
  return run;
}

void MirrorTowerLevels(Player& player) {
  const DungeonInfoData& run = TowerRunOf(player);
  player.data.DungeonTowerLevelId = run.CurrentLevelId;
  player.data.DungeonTowerMaxId = run.MaxLevelId;
}

Ptr<DungeonBonusAttributeData> MakeRunBuff(int32_t buffId) {
  auto& row = *Lookup<DungeonTowerBuffConfig>(buffId);
  return New<DungeonBonusAttributeData>(buffId, row.Quality, 1, row.BuffType, row.BaseBuffValue);
}

}  // namespace Sandbox
