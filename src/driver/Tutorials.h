#pragma once

#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>

#include "engine/base/Math.h"

class Autopilot;
enum class Feature : int32_t;

struct TutorialBrokeOff : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Where a finger on the screen points, whether it is a tutorial's or a quest's.
std::optional<Vec2> FindFinger();
// Makes the tap that the running tutorial asks for. Returns false if it asks for none just now.
bool TapAsGuided(Autopilot& pilot);

// Locks the feature on both sides and waives its conditions for a moment, so that it is the next
// to be announced. Other features that are due unlock silently before.
void MakeTutorialDue(Autopilot& pilot, Feature feature);
// Follows the feature's tutorial to its end, and throws if that comes before the last step.
// `pictures` begins the names of a file for each step; without it none are saved.
void FollowTutorial(Autopilot& pilot, Feature feature, const std::string& pictures = "");
