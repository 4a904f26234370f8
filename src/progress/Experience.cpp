#include "progress/Experience.h"

#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "records/Lookup.h"
#include "records/Player.h"

bool IsExpBarFull(const GameData& game) {
  auto& row = Lookup<GameLevelConfig>(10000 + game.Level);
  return row && game.TotalExp >= row->TotalExp;
}

std::optional<int64_t> ForgeUpgradePrice(const GameData& game) {
  constexpr int32_t kRowOfLevelZero = 10000;
  int32_t rowId = kRowOfLevelZero + game.BuildingDeviceLevel;
  auto &row = Lookup<DragonChestLevelConfig>(rowId),
       &next = Lookup<DragonChestLevelConfig>(rowId + 1);
  if (game.BuildingDeviceUpgradeNeedTime != 0 || !row || !next) return {};
  return row->CostGoldCount;
}
