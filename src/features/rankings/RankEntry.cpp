/*
 * Builds scores and the own player's ranking entry.
 */
#include "features/rankings/RankEntry.h"

#include "data/DataManager.h"
#include "foundation/utils/Numbers.h"
#include "records/Player.h"

RankScore::RankScore(int64_t points) : text(points > 0 ? Utils::NumberToString(points) : "") {}

RankEntry RankEntry::Own(int32_t index, RankScore score) {
  const GamePlayerData& player = Player();
  RankEntry entry = Of(player, index, std::move(score));
  // The player's record keeps these two under other paths than the ones Of looks for, so they are
  // copied here.
  entry.stage = player.GameData->Stage;
  entry.dragonId = player.BattleDragonConfigId;
  return entry;
}
