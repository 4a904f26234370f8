#include "data/StarDiamonds.h"

#include "data/DataManager.h"
#include "records/Player.h"

bool IsUsedStarDefault() {
  auto& player = DataManager::Instance().ServerData;
  return player && player->IsUsedStarDefault;
}

void SetUsedStarDefault(bool value) {
  if (auto& player = DataManager::Instance().ServerData) player->IsUsedStarDefault = value;
}
