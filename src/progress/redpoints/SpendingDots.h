#pragma once

#include "progress/RedPointConst.h"

// Dots that remind the player, in most cases once a week, of a currency that can be spent.
namespace SpendingDots {

bool IsDue(RedPointConst point);
// Returns whether the dot is due, and puts it out until the next reminder.
bool Take(RedPointConst point);

}  // namespace SpendingDots
