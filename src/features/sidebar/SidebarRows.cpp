#include "features/sidebar/SidebarRows.h"

#include <algorithm>

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/Player.h"

namespace Sidebar {
namespace {

// The level or the quest is enough. A row that names neither is never reached.
bool HasPlayerReached(const DoingListConfig& row) {
  auto& player = Player();
  if (row.UnlockOpenDay > 0 && player.ServerOpenDay < row.UnlockOpenDay) return false;
  if (row.UnlockLevel > 0 && player.GameData->Level >= row.UnlockLevel) return true;
  // The player has no current quest after the last one, which is beyond all of them.
  return row.UnlockTaskId > 0 &&
         (!player.CurrentTask || player.CurrentTask->TaskId >= row.UnlockTaskId);
}

}  // namespace

std::vector<Ptr<DoingListConfig>> GetListByType(int32_t type) {
  std::vector<Ptr<DoingListConfig>> rows;
  for (auto& row : ConfigManager::Instance().GetList<DoingListConfig>())
    if (row->Type == type) rows.push_back(row);
  std::ranges::stable_sort(rows, {}, [](auto& row) { return row->ListOrder; });
  return rows;
}

Admission Admit(const DoingListConfig& row) {
  if (row.IsBlockedWhenReviewed == "1" && !DataManager::Instance().ShowPurchaseEntrance) return {};
  if (row.UnlockLevel == 0 && row.UnlockTaskId == 0 && row.UnlockOpenDay == 0) return {true};
  if (!HasPlayerReached(row)) return {};
  if (row.ActivityId.empty()) return {true};
  auto& schedule = ActivityManager::Instance();
  for (int32_t id : row.ActivityId)
    if (schedule.PhaseOf(Activity(id)) == ActivityPhase::Running)
      return {true, schedule.ActivityList().Get(Activity(id))};
  return {};
}

}  // namespace Sidebar
