#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/json/Json.h"
#include "sandbox/world/Items.h"

namespace Sandbox {

class Player;

// As JSON, what lists show of a player, under every name that their records use: ids, name, level,
// power, rank, looks and guild id.
std::string WriteFace(Player& player);

// Fills those fields of any record that show a player, and leaves its others as they are.
template <class Row>
void FillFace(Row& row, Player& player) {
  Json::Read(WriteFace(player), row);
}

// Everybody in the order of a score, the highest first. A score below 1 isn't ranked, and power
// decides between equal ones.
class Ranking {
 public:
  struct Place {
    Player* player;
    int64_t score;
    int32_t index;  // from 0
  };

  std::vector<Place> places;
  Place own;  // of the player who asks; the index is -1 when that player isn't ranked

  Ranking(Player& asking, const std::function<int64_t(Player&)>& score);

  // The first rows, each with its player's face, the score as `Value` and the index as `RankIndex`.
  // `finish` fills what the record calls otherwise.
  template <class Row>
  List<Ptr<Row>> Rows(size_t most,
                      const std::function<void(Row&, const Place&)>& finish = {}) const {
    List<Ptr<Row>> rows = kEmpty;
    for (const Place& place : places) {
      if (rows.size() == most) break;
      auto row = New<Row>();
      FillFace(*row, *place.player);
      if constexpr (requires { row->Value; }) row->Value = place.score;
      if constexpr (requires { row->RankIndex; }) row->RankIndex = place.index;
      if (finish) finish(*row, place);
      rows.push_back(row);
    }
    return rows;
  }
};

// Counts from 1, and is 0 for a player who isn't ranked.
int32_t PlaceBy(Player& player, const std::function<int64_t(Player&)>& score);

// Adds a ranking to those that "GetRandDataList" answers. `score` also runs for rivals.
//   RankingType worldBoss(4, [](Player& player) { return DamageToday(player); });
struct RankingType {
  RankingType(int32_t type, std::function<int64_t(Player&)> score);
};

// What RankConfig gives for a place, counted from 1; nothing for a place that it doesn't list.
Items PrizeOfPlace(int32_t type, int32_t place);

}  // namespace Sandbox
