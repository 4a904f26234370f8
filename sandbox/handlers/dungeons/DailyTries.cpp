/*
 * Keeps the player's daily dungeon counts, made on first use and emptied on a new day.
 */
#include "sandbox/handlers/dungeons/DailyTries.h"

#include "records/Player.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

NewDay resetDungeonTries([](Player& player) { DungeonTriesOf(player) = {}; });

}  // namespace

// Callers count a try by changing the returned record in place.
DungeonDailyData& DungeonTriesOf(Player& player) {
  auto& today = player.data.DailyData;
  if (!today) today = New<DailyData>();
  if (!today->DungeonDailyData) today->DungeonDailyData = New<DungeonDailyData>();
  return *today->DungeonDailyData;
}

}  // namespace Sandbox
