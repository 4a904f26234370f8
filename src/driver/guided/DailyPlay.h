#pragma once

#include <cstdint>

class Autopilot;

// Lets a guided player play for so many seconds on each of so many days, in turn at noon and in the
// evening, and prints a line about each day. Besides the player's own checks, it throws
// std::runtime_error when after a sitting client and server disagree, when the rivals are out of
// reach or left behind, and when a day of the server's first two weeks, or a whole week after them,
// neither opens nor announces anything new.
void PlayDaily(Autopilot& pilot, double seconds, int32_t days);

// Throws when a row of UnlockConfig is still locked.
void RequireAllUnlocked();
