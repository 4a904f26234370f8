#pragma once

#include <cstdint>
#include <functional>

#include "sandbox/world/Items.h"

namespace Sandbox {

class Player;

// Adds a ranking to those that "GetRandDataList" answers. `score` also runs for rivals.
//   RankingType worldBoss(4, [](Player& player) { return DamageToday(player); });
struct RankingType {
  RankingType(int32_t type, std::function<int64_t(Player&)> score);
};

// What RankConfig gives for a place, counted from 1; nothing for a place that it doesn't list.
Items PrizeOfPlace(int32_t type, int32_t place);

}  // namespace Sandbox
