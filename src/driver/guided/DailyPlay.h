#pragma once

#include <cstdint>

class Autopilot;

struct Habit {
  double seconds = 0;  // of a sitting
  int32_t days = 0, nightsBetween = 1;
  int32_t itemToDoWithout = 0;  // see GuidedPlayer
};

// Lets a guided player play by that habit, in turn at noon and in the evening, and prints a line
// about each sitting. Besides the player's own checks, it throws std::runtime_error when after a
// sitting client and server disagree, and at the end when the rivals were out of reach or left
// behind, or when seven sittings in a row brought nothing new. Of an hour a day that is asked of
// each in the server's first two weeks.
void PlayDaily(Autopilot& pilot, const Habit& habit);

// Throws when a row of UnlockConfig is still locked.
void RequireAllUnlocked();
