#include "sandbox/handlers/tower/TowerRun.h"

#include "foundation/config/Campaign.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

constexpr int32_t kFirstTowerLevel = 10001;

Arrival showTowerLevel([](Player& player) {
  player.data.DungeonTowerLevelId = TowerRunOf(player).CurrentLevelId;
});

Veteran climbTower([](Player& player) {
  DungeonInfoData& run = TowerRunOf(player);
  run.MaxLevelId = run.CurrentLevelId = 10023;
  for (int32_t id : {10002, 10004, 10015, 10026}) run.Additions.push_back(MakeRunBuff(id));
  run.AdditionNum = run.AdditionSelectedNum = int32_t(run.Additions.size());
});

Command getDungeonTowerData("GetDungeonTowerData",
                            [](Player& player) { return TowerRunOf(player); });

}  // namespace

DungeonInfoData& TowerRunOf(Player& player) {
  auto& run = player.Own<DungeonInfoData>("TowerRun");
  if (run.CurrentLevelId == 0) {
    run.RoleId = player.id;
    run.MaxLevelId = run.CurrentLevelId = kFirstTowerLevel;
  }
  return run;
}

Ptr<DungeonBonusAttributeData> MakeRunBuff(int32_t buffId) {
  auto& row = *Lookup<DungeonTowerBuffConfig>(buffId);
  return New<DungeonBonusAttributeData>(buffId, row.Quality, 1, row.BuffType, row.BaseBuffValue);
}

}  // namespace Sandbox
