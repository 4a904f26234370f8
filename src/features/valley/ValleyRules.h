#pragma once

#include <string>
#include <vector>

#include "records/growth/DragonValley.h"

struct DragonExploringConfig;
struct EventTask;

namespace Valley {

// Areas count from 1, in the order of their table.
Ptr<DragonExploringConfig> AreaRow(int32_t areaId);
bool IsFavoured(const Ptr<DragonExploringConfig>& area, int32_t kind);
// The item that opens nests.
int32_t KeyItem();
// For red dots: the player has the keys to open the nest, or a dragon without a place for it.
bool CanUseNest(const DragonExploringData& valley, int32_t areaRowId, int32_t pos);
// Says how many crystals come in each period of the version.
std::string GainText(int64_t crystals);
// The player's dragons with the best choice for the area first, then one disabled entry for each
// kind that the player lacks.
std::vector<Ptr<DragonExploringStatus>> DispatchChoices(
    const List<Ptr<DragonExploringStatus>>& owned, const Ptr<DragonExploringConfig>& area);
// The player's tasks of one ActivityType: those to claim, those to do, then the claimed ones.
std::vector<EventTask> TasksOfType(const DragonExploringData& valley, int32_t type);

}  // namespace Valley
