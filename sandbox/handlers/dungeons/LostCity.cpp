/*
 * Answers the lost city ranking. DeepestLayerOf supplies everyone's score as a layer id, Ranking
 * orders the players by it, and FillDepth copies score and place into the rows. The player's own
 * row is filled separately from the 50 listed.
 */
#include "records/modes/LostCity.h"

#include <algorithm>

#include "foundation/ConfigManager.h"
#include "foundation/config/LostCity.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

// Returns the id of the deepest layer. Players can't make a run, so only rivals have one.
int64_t DeepestLayerOf(Player& player) {
  if (!IsRivalId(player.id)) return 0;
  auto& layers = ConfigManager::Instance().GetList<MysteriousCityConfig>();
  int64_t depth = MadeUpScore(player, "lost city", player.data.GameData->Level / 7.0);
  // Depth counts from 1, so depth 3 is layers[2], and a depth beyond the table gives the last
  // layer.
  return depth < 1 ? 0 : layers[std::min(size_t(depth), layers.size()) - 1]->Id;
}

void FillDepth(MysteriousCityRankData& row, const Ranking::Place& place) {
  row.MaxLevelId = int32_t(place.score);
  row.Rank = place.index;
}

Command getLostCityRanking("GetMysteriousCityRank", [](Player& player) {
  Ranking ranking(player, DeepestLayerOf);
  auto own = New<MysteriousCityRankData>();
  FillFace(*own, player);
  FillDepth(*own, ranking.own);
  return MysteriousCityRankDataResult{ranking.Rows<MysteriousCityRankData>(50, FillDepth), own};
});

}  // namespace
}  // namespace Sandbox
