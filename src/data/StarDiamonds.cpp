/*
 * Reads and writes one flag of the player; without a player it reads false and writes nothing.
 */
#include "data/StarDiamonds.h"

#include "data/Editing.h"
#include "records/Player.h"

bool IsUsedStarDefault() {
  auto& player = DataManager::Instance().ServerData;
  return player && player->IsUsedStarDefault;
}

void SetUsedStarDefault(bool value) {
  if (auto& player = EditState().ServerData) player->IsUsedStarDefault = value;
}
