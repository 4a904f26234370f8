#include "progress/EntryLocks.h"

#include <algorithm>
#include <optional>

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/Player.h"
#include "ui/common/Toast.h"

namespace {

// Returns the level from which the screen can be visited, or nothing if that is so now.
std::optional<int32_t> FindLock(std::string_view screen) {
  auto isRunning = [](int32_t id) { return ActivityManager::Instance().CanEnter(Activity(id)); };
  std::optional<int32_t> level;
  for (auto& row : ConfigManager::Instance().GetList<DoingListConfig>()) {
    if (row->ViewName != screen) continue;
    bool isReached = Player().GameData->Level >= row->UnlockLevel;
    bool isOpen = row->ActivityId.empty() || std::ranges::any_of(row->ActivityId, isRunning);
    if (isReached && isOpen) return std::nullopt;
    level = row->UnlockLevel;
  }
  return level;
}

std::optional<int32_t> FindLock(Activity activity) {
  auto& schedule = ActivityManager::Instance();
  if (schedule.CanEnter(activity)) return std::nullopt;
  auto known = schedule.ActivityList().Get(activity);
  return known ? known->LimitLevel : 0;
}

bool Tell(std::optional<int32_t> level) {
  if (!level) return false;
  if (Player().GameData->Level < *level) {
    Toast::Show("Common/level_unlock", *level);
  } else {
    Toast::Show("Common/not_open_yet");
  }
  return true;
}

}  // namespace

bool IsShut(std::string_view screen) { return FindLock(screen).has_value(); }
bool IsShut(Activity activity) { return FindLock(activity).has_value(); }
bool TellIfShut(std::string_view screen) { return Tell(FindLock(screen)); }
bool TellIfShut(Activity activity) { return Tell(FindLock(activity)); }
