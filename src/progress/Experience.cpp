#include "progress/Experience.h"

#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Levels.h"

bool IsExpBarFull(const GameData& game) {
  auto& row = LookupLevel<GameLevelConfig>(game.Level);
  return row && game.TotalExp >= row->TotalExp;
}

std::optional<int64_t> ForgeUpgradePrice(const GameData& game) {
  auto &row = LookupLevel<DragonChestLevelConfig>(game.BuildingDeviceLevel),
       &next = LookupLevel<DragonChestLevelConfig>(game.BuildingDeviceLevel + 1);
  if (game.BuildingDeviceUpgradeNeedTime != 0 || !row || !next) return {};
  return row->CostGoldCount;
}
