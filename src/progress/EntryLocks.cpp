#include "progress/EntryLocks.h"

#include <algorithm>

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

void TellLock(int32_t level) {
  if (Player().GameData->Level < level) {
    Toast::Show("Common/level_unlock", level);
  } else {
    Toast::Show("Common/not_open_yet");
  }
}

}  // namespace

bool TellIfShut(std::string_view screen) {
  auto isRunning = [](int32_t id) { return ActivityManager::Instance().CanEnter(Activity(id)); };
  Ptr<DoingListConfig> shut;
  for (auto& row : ConfigManager::Instance().GetList<DoingListConfig>()) {
    if (row->ViewName != screen) continue;
    bool isReached = Player().GameData->Level >= row->UnlockLevel;
    bool isOpen = row->ActivityId.empty() || std::ranges::any_of(row->ActivityId, isRunning);
    if (isReached && isOpen) return false;
    shut = row;
  }
  if (!shut) return false;
  TellLock(shut->UnlockLevel);
  return true;
}

bool TellIfShut(Activity activity) {
  auto& schedule = ActivityManager::Instance();
  if (schedule.CanEnter(activity)) return false;
  auto known = schedule.ActivityList().Get(activity);
  TellLock(known ? known->LimitLevel : 0);
  return true;
}
