#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

class Autopilot;

// Taps, drags, types and waits at random, by turns preferring the controls that it has used least
// and heading for those that it has never tried. From time to time, and at the end, it looks for
// the way back to the main scene. The same seed gives the same actions. Returns the screens that it
// reached.
//
// First, and then now and again, it plays one of the `events`: steps of a script, parted by ";". An
// event that taps or opens something begins in the main scene, any other wherever the monkey is.
// One whose step can't be done is given up.
//
// Throws std::runtime_error, with the seed and the last actions, when an error is logged or no
// control leads back.
std::set<std::string> RunMonkey(Autopilot& pilot, int actions, uint32_t seed,
                                const std::vector<std::string>& events = {});
