#pragma once

#include <cstdint>

#include "engine/base/Shared.h"

struct ActivityTaskConfig;
struct GamePlayerData;
struct SevenDayActivityTaskItemData;
struct SpecialboxData;
struct TrialTargetConfig;

// The one rule for the tasks of all events.

// A rank or a level to clear counts as 0 or 1 of 1. Other counts may exceed their target.
struct EventTaskProgress {
  int64_t done = 0, target = 0;

  bool IsFinished() const { return done >= target; }
  bool operator==(const EventTaskProgress&) const = default;
};

// `startCounter` is the player's count for the task's type when the task began.
EventTaskProgress ProgressOfEventTask(const ActivityTaskConfig& row, int32_t startCounter,
                                      const GamePlayerData& player);
// Returns false for a task that the table lacks.
bool IsTaskFinished(int32_t taskId, int32_t startCounter, const GamePlayerData& player);
// The same for one of the special box.
bool IsBoxTaskFinished(int32_t taskId, const SpecialboxData& box, const GamePlayerData& player);
bool CanClaimEventTask(const SevenDayActivityTaskItemData& task, const GamePlayerData& player);

// `taken` tells of each target of the trial whether its reward has been claimed.
bool CanClaimTrialTarget(const TrialTargetConfig& row, int32_t points,
                         const Map<int32_t, bool>& taken);
