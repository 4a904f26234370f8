#pragma once

#include <vector>

#include "engine/base/Shared.h"

struct EventTask;
struct LuckyConfig;
struct SpecialboxData;

namespace SpecialBox {

constexpr int32_t kBoxes = 10, kDays = 7;
constexpr const char* kTenFlag = "SpecialboxTen";  // the tick for ten boxes at once

// As the player has chosen. Each takes a key.
int32_t OpensAtOnce();
// By videos, today, and on all of the player's devices.
int32_t FreeOpensLeft(const SpecialboxData& state);
// The first box that holds the item, or else box 0.
int32_t GetSelectIndex(const LuckyConfig& ring, int32_t itemId);

struct Spin {
  int32_t steps = 0;
  float seconds = 0;
};
// The light's way from one box to another, with a full turn on top unless it is skipped.
Spin PlanSpin(int32_t from, int32_t to, bool skip);

// The tasks of a day, counted from 0: claimable ones first, claimed ones last. There are none
// before that day.
std::vector<EventTask> TasksOfDay(int32_t day, const SpecialboxData& state);

}  // namespace SpecialBox
