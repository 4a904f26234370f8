#pragma once

#include <string>

#include "engine/base/Shared.h"
#include "foundation/config/Enums.h"

struct TaskConfig;
struct TaskGuideConfig;
struct TaskKind;

// Describes a quest, shows its progress and leads the player to where it is done. What differs
// between the kinds of quests stands in TaskKinds.cpp. `TaskManager` makes the handlers.
class BaseTaskHandler {
 public:
  Ptr<TaskConfig> Data;  // none for a handler that was made by type
  int32_t TaskRequestValue = 0, CurrentTargetValue = 0;

  explicit BaseTaskHandler(const TaskKind& kind) : kind(kind) {}
  BaseTaskHandler(const BaseTaskHandler&) = delete;

  TaskTypeEnum HandleTaskType() const;
  void HandleTask(Ptr<TaskConfig> task) { Data = std::move(task); }
  bool IsTaskCompleted() const { return CurrentTargetValue >= TaskRequestValue; }

  std::string GetTaskDesc() const;
  std::string GetTaskProgressDesc() const;
  float GetTaskProgress() const;  // from 0 to 1

  // Leads the player to the quest's target. The handler may be dropped right afterwards.
  void ActionToTask() const;
  bool LeadsToStrike() const;

  // The quest guide highlights the buttons of the kind's TaskGuideConfig row one after the other.
  void StartTaskGuide() const;
  static void StopTaskGuide();

 private:
  static void TaskGuide(const Ptr<TaskGuideConfig>& guide, size_t step);
  static void TagetClick(size_t step, const Ptr<TaskGuideConfig>& guide);

  const TaskKind& kind;
};

// The row that says which buttons lead to quests of this type, or none.
Ptr<TaskGuideConfig> FindTaskGuide(TaskTypeEnum type);
