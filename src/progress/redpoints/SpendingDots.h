#pragma once

#include "progress/RedPointConst.h"

// Dots that remind the player of a currency that can be spent: in most cases once a week, and each
// day while it would pay for the dearest goods.
namespace SpendingDots {

bool IsDue(RedPointConst point);
// Returns whether the dot is due, and puts it out until the next reminder.
bool Take(RedPointConst point);

// For a dot with a rule of its own that is to call once a week.
bool IsResting(RedPointConst point);
void RestForAWeek(RedPointConst point);

}  // namespace SpendingDots
