/*
 * Holds the rules that the special box's screens and red dots share, from the number of boxes in
 * an open to the tasks of a day. The functions keep no state of their own.
 */
#include "features/specialbox/SpecialBoxRules.h"

#include <algorithm>

#include "data/DataManager.h"
#include "features/ads/AdsController.h"
#include "features/eventwidgets/ActivityCells.h"
#include "foundation/config/Activities.h"
#include "foundation/utils/Times.h"
#include "records/Activities.h"
#include "records/Lookup.h"

namespace SpecialBox {

int32_t OpensAtOnce() { return DataManager::Instance().IsNoReminded(kTenFlag) ? 10 : 1; }

int32_t FreeOpensLeft(const SpecialboxData& state) {
  constexpr int32_t kFreeOpensPerDay = 2;
  return CountVideosLeft(kFreeOpensPerDay, state.AdCount);
}

int32_t GetSelectIndex(const LuckyConfig& ring, int32_t itemId) {
  // The shorter of the ring and the row's list sets the bound, so a short list isn't read past its
  // end.
  for (int32_t index = 0; index < std::min(kBoxes, int32_t(ring.LotteryItem.size())); ++index)
    if (ring.LotteryItem[size_t(index)] == itemId) return index;
  return 0;
}

Spin PlanSpin(int32_t from, int32_t to, bool skip) {
  // Adding kBoxes before the remainder makes the light go forward only: from 8 to 3 gives (3 - 8 +
  // 10) % 10 = 5 steps. Unskipped, that becomes 15 steps in 1.5 seconds.
  int32_t distance = (to - from + kBoxes) % kBoxes;
  if (skip) return {distance, 0.01f};
  return {distance + kBoxes, float(distance + kBoxes) * 0.1f};
}

std::vector<EventTask> TasksOfDay(int32_t day, const SpecialboxData& state) {
  constexpr int32_t kTypeOfFirstDay = 100;
  std::vector<EventTask> tasks;
  if (!Utils::IsNextDay(state.StartTime, day)) return tasks;
  for (auto& row : ConfigManager::Instance().GetList<ActivityTaskConfig>()) {
    // The activity type carries the day: 100 is day 0 and 106 is day 6.
    if (row->ActivityType != kTypeOfFirstDay + day) continue;
    bool isClaimed = std::ranges::count(state.TaskedList, row->Id) > 0 ||
                     std::ranges::count(state.NewTaskedList, row->Id) > 0;
    tasks.push_back({row, state.StartCounters.Get(row->TaskType), isClaimed});
  }
  SortTasks(tasks);
  return tasks;
}

}  // namespace SpecialBox
