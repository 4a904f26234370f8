#include "progress/quests/GoToTask.h"

#include "data/DataManager.h"
#include "foundation/config/Progress.h"
#include "progress/UnlockManager.h"
#include "progress/quests/TaskManager.h"
#include "ui/UIManager.h"

void GoToTask(TaskTypeEnum type, std::initializer_list<std::string_view> screensToClose) {
  bool opensAbove = type == TaskTypeEnum::ShareTimes;
  if (!opensAbove) {
    if (TellIfLocked(type)) return;
    auto& ui = UIManager::Instance();
    for (std::string_view screen : screensToClose) ui.Close(ui.Find(screen));
    if (screensToClose.size() > 0) ui.Close(ui.Find("DoingSidebarUIContext"));
  }
  // Closing a screen ends the quest guide, so the guide starts last.
  if (auto handler = TaskManager::Instance().GetTaskHandler(type)) handler->ActionToTask();
}

bool IsLocked(TaskTypeEnum type) {
  auto guide = FindTaskGuide(type);
  return guide && guide->UnlockId > 0 &&
         !DataManager::Instance().IsUnlock(Feature(guide->UnlockId));
}

bool TellIfLocked(TaskTypeEnum type) {
  if (!IsLocked(type)) return false;
  Toast::ShowUnlockToast(Feature(FindTaskGuide(type)->UnlockId));
  return true;
}
