#pragma once

#include <functional>

#include "progress/RedPointConst.h"

// For the dots of rewards that a screen claims.

void ShowDot(RedPointConst point, bool isLit);
// A callback for the reply of a claim. It clears the dot, also when the screen has closed by then.
std::function<void()> ClearingDot(RedPointConst point, std::function<void()> then);
