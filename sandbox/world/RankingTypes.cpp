/*
 * Answers the client's request for a ranking by type, and tells what a place earns. A RankingType
 * object registers the score function of its type; the handler finds it and builds a new Ranking
 * for each request. Prizes come from the config table and need no registration.
 */
#include <map>

#include "foundation/ConfigManager.h"
#include "foundation/config/Activities.h"
#include "records/Ranking.h"
#include "records/growth/DragonValley.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Rankings.h"

namespace Sandbox {
namespace {

// Cuts only the list: a player in place 150 still gets 150 as MyRank.
constexpr size_t kListedPlaces = 100;

auto& ScoresByType() {
  static std::map<int32_t, std::function<int64_t(Player&)>> scores;
  return scores;
}

// The client reads this reply as one of two records. These rows have the fields of both.
struct TypedRanking {
  using Row = DragonExploringRankListData;
  ::List<Ptr<Row>> List = kEmpty;
  int32_t MyRank = 0;
  int64_t MyValue = 0;
  FIELDS(List, MyRank, MyValue)
};

// Nobody is ranked in a type that no feature has added.
Command getRandDataList("GetRandDataList", [](Player& player, int32_t type) {
  auto score = ScoresByType().find(type);
  if (score == ScoresByType().end()) return TypedRanking();
  Ranking ranking(player, score->second);
  // FillFace sets RoleType but has no value named Type, so it is copied here.
  auto rows = ranking.Rows<TypedRanking::Row>(
      kListedPlaces,
      [](TypedRanking::Row& row, const Ranking::Place&) { row.Type = row.RoleType; });
  return TypedRanking{rows, ranking.own.index + 1, ranking.own.score};
});

}  // namespace

RankingType::RankingType(int32_t type, std::function<int64_t(Player&)> score) {
  if (!ScoresByType().emplace(type, std::move(score)).second)
    throw std::logic_error(fmt::format("two rankings of type {}", type));
}

Items PrizeOfPlace(int32_t type, int32_t place) {
  for (auto& row : ConfigManager::Instance().GetList<RankConfig>()) {
    if (row->RandType != type || row->Rank.empty()) continue;
    // A Rank of 4 and 10 covers places 4 to 10, and a single 1 covers only place 1. The first row
    // that fits wins.
    if (place >= row->Rank[0] && place <= row->Rank[row->Rank.size() - 1])
      return ItemsOf(row->Reward);
  }
  return {};
}

}  // namespace Sandbox
