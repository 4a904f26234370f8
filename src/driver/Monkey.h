#pragma once

#include <cstdint>
#include <set>
#include <string>

class Autopilot;

// Taps, drags, types and waits at random, preferring the controls that it has used least. From time
// to time, and at the end, it looks for the way back to the main scene. The same seed gives the
// same actions. Returns the screens that it reached.
//
// Throws std::runtime_error, with the seed and the last actions, when an error is logged or no
// control leads back.
std::set<std::string> RunMonkey(Autopilot& pilot, int actions, uint32_t seed);
