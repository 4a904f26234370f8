#include "progress/quests/GoToTask.h"

#include "progress/quests/TaskManager.h"
#include "ui/UIManager.h"

void GoToTask(TaskTypeEnum type, std::initializer_list<std::string_view> screensToClose) {
  auto& ui = UIManager::Instance();
  for (std::string_view screen : screensToClose) ui.Close(ui.Find(screen));
  if (screensToClose.size() > 0) ui.Close(ui.Find("DoingSidebarUIContext"));
  // Closing a screen ends the quest guide, so the guide starts last.
  if (auto handler = TaskManager::Instance().GetTaskHandler(type)) handler->ActionToTask();
}
