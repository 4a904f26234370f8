#pragma once

#include <vector>

#include "engine/base/Shared.h"

struct ActivityData;
struct DoingListConfig;

// The rules of the table whose rows are the entries of the running-events lists.
namespace Sidebar {

constexpr int32_t kPanelList = 1;

// The rows of one list, in the order in which they are shown.
std::vector<Ptr<DoingListConfig>> GetListByType(int32_t type);

struct Admission {
  bool isShown = false;
  Ptr<ActivityData> activity = {};  // the running activity for which the row is shown, if any
};

// Judges a row by the player's level and quest, the server's age and the schedule.
Admission Admit(const DoingListConfig& row);

}  // namespace Sidebar
