/*
 * Answers the valley's questions for its screens and red dots: which nests can be used, which
 * dragons to offer for an area and which tasks to list. The functions keep no state of their own;
 * they combine the valley record passed in with the config tables, the player's dragons and items,
 * and the current version.
 */
#include "features/valley/ValleyRules.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "data/DataManager.h"
#include "data/replies/DragonValley.h"
#include "features/eventwidgets/ActivityCells.h"
#include "features/eventwidgets/InTableOrder.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"

namespace Valley {
namespace {

// Returns whether a dragon of the player has no place in the valley yet.
bool HasFreeDragon(const DragonExploringData& valley) {
  // Empty places may add a 0 here. That does no harm, since dragons with a number below 1 are left
  // out of the search below.
  std::set<int64_t> placed;
  for (auto& [area, places] : valley.DragonMap)
    for (auto& place : places)
      if (place) placed.insert(place->DragonId);
  auto& owned = Player().DragonData;
  return owned && std::ranges::any_of(owned->Dragons, [&](auto& dragon) {
           return dragon->Number() > 0 && !placed.contains(dragon->Number());
         });
}

}  // namespace

Ptr<DragonExploringConfig> AreaRow(int32_t areaId) {
  // Area 1 is at index 0.
  return ConfigManager::Instance().GetConfigByIndex<DragonExploringConfig>(areaId - 1);
}

bool IsFavoured(const Ptr<DragonExploringConfig>& area, int32_t kind) {
  return area && std::ranges::count(area->DragonId, kind) > 0;
}

int32_t KeyItem() {
  auto area = AreaRow(1);
  return area ? Utils::TryGetValue(area->UnlockCostItem, 0) : 0;
}

bool CanUseNest(const DragonExploringData& valley, int32_t areaRowId, int32_t pos) {
  auto nest = valley.SlotAt(areaRowId, pos);
  if (!nest) return false;
  // An open nest is of use if it is empty and some dragon is still free to fill it.
  if (nest->UnLock) return nest->DragonId < 1 && HasFreeDragon(valley);
  auto& area = Lookup<DragonExploringConfig>(areaRowId);
  // A locked nest needs both its turn to be opened and enough of the item at the same position in
  // the area's cost lists.
  return area && valley.IsPreUnlockable(areaRowId, pos) &&
         GetPropsCountIsMeet(Utils::TryGetValue(area->UnlockCostItem, pos),
                             Utils::TryGetValue(area->CostItemNum, pos), false);
}

std::string GainText(int64_t crystals) {
  return Localize("Common/gain_point", crystals, Version().minutes);
}

std::vector<Ptr<DragonExploringStatus>> DispatchChoices(
    const List<Ptr<DragonExploringStatus>>& owned, const Ptr<DragonExploringConfig>& area) {
  std::vector<Ptr<DragonExploringStatus>> choices(owned.begin(), owned.end());
  for (auto& kind : ConfigManager::Instance().GetList<DragonGenieConfig>()) {
    // Dragons that the player owns have an id above 0. The entry for a missing kind gets -1, by
    // which the sort below recognises it.
    auto isOfKind = [&](auto& dragon) { return dragon->Id > 0 && dragon->Config == kind->Id; };
    if (std::ranges::none_of(owned, isOfKind))
      choices.push_back(New<DragonExploringStatus>(-1, kind->Id, false, false));
  }
  std::ranges::stable_sort(choices, {}, [&](const Ptr<DragonExploringStatus>& dragon) {
    auto& kind = Lookup<DragonGenieConfig>(dragon->Config);
    // Compared from left to right, with false before true: owned, not dispatched, favoured, then
    // the higher income. A free favoured dragon with income 10 gives (false, false, false, -10)
    // and so comes before a free one with income 50 that isn't favoured, (false, false, true,
    // -50).
    return std::tuple(dragon->Id < 1, dragon->DispatchStatus, !IsFavoured(area, dragon->Config),
                      kind ? -kind->Income : 0);
  });
  return choices;
}

std::vector<EventTask> TasksOfType(const DragonExploringData& valley, int32_t type) {
  auto isOfType = [type](const ActivityTaskConfig& row) {
    return row.ActivityId == Version().activity && row.ActivityType == type;
  };
  std::vector<EventTask> tasks;
  for (auto& task : InTableOrder<ActivityTaskConfig>(valley.Task, &DragonTaskData::Id, isOfType))
    tasks.push_back({Lookup<ActivityTaskConfig>(task->Id), task->StartCounter, task->IsGetReward});
  SortTasks(tasks);
  return tasks;
}

}  // namespace Valley
