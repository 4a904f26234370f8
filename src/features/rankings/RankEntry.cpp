#include "features/rankings/RankEntry.h"

#include "data/DataManager.h"
#include "records/Player.h"

RankEntry RankEntry::Own(int32_t index, std::string score) {
  const GamePlayerData& player = Player();
  RankEntry entry = Of(player, index, std::move(score));
  entry.stage = player.GameData->Stage;
  entry.dragonId = player.BattleDragonConfigId;
  return entry;
}
