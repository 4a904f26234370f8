#pragma once

#include <cstdint>
#include <functional>

namespace Sandbox {

class Player;

// Adds a ranking to those that "GetRandDataList" answers. `score` also runs for rivals.
//   RankingType worldBoss(4, [](Player& player) { return DamageToday(player); });
struct RankingType {
  RankingType(int32_t type, std::function<int64_t(Player&)> score);
};

}  // namespace Sandbox
