#pragma once

#include <cstdint>
#include <functional>

#include "foundation/config/Enums.h"

// What the player has done, by the kinds that quests and tasks ask for. Most kinds are deeds, which
// add up. The others are standings, such as the level, which are read from the player's data.
namespace Sandbox {

class Player;

// Call it after each deed, and after a standing has changed (then `count` is ignored). It keeps the
// lifetime counts, advances the main quest and the rank's tasks, and pushes what has changed.
//   CountProgress(player, TaskTypeEnum::SellEquipmentTimes, sold.size());
void CountProgress(Player& player, TaskTypeEnum type, int64_t count = 1);

// Runs at the end of each CountProgress, with its arguments.
struct Progressed {
  using Run = std::function<void(Player&, TaskTypeEnum type, int64_t count)>;
  explicit Progressed(Run run);
};

// The lifetime count of a deed, or a standing. A rank is its LevelTaskConfig id, the campaign and
// the tower the id of the best cleared level. `leastQuality` matters only for worn pieces; the
// rank's tasks, whose rows name none, ask for fine ones.
constexpr int32_t kFineQuality = 2;
int32_t ProgressOf(Player& player, TaskTypeEnum type, int32_t leastQuality = kFineQuality);

// The `CurrentValue` of a task that begins now: the standing, or 0 for a deed. A task that is to
// count earlier deeds too begins with `ProgressOf` instead.
int32_t StartingProgress(Player& player, TaskTypeEnum type, int32_t leastQuality = kFineQuality);

}  // namespace Sandbox
