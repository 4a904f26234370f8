#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Cell.h"
#include "engine/base/Math.h"

class Autopilot;

// What scripts do on the guild war's map, which lies in the world and not among the controls. Most
// throw an Obstacle when the map isn't open.
namespace MapSteps {

struct Obstacle : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Both touch the screen near its middle, where no control is.
void Pan(Autopilot& pilot, Vec2 way);
void Pinch(Autopilot& pilot, float ratio);

// Returns the top cell of "home", the guild's base; of "here", where the player stands or marches
// to; of "front", the nearest building that borders the guild's ground; or of "next", the nearest
// such building without an owner.
Cell FindBuilding(const std::string& which);
// Pans first if the cell is out of sight or under a control. It also works in the overview.
void TapCell(Autopilot& pilot, Cell cell);
void TapGoMarker(Autopilot& pilot);
// Returns the points of the screen at which a building can be touched; none if the map isn't open.
std::vector<Vec2> FindBuildingsInSight();
// Returns an empty text if the cell lies in the middle half of the screen.
std::string WhyOffCentre(Cell cell);

// Returns how the owners and marches that are drawn differ from those of the local server.
std::string DifferenceFromServer(Autopilot& pilot);
// Until the map closes, a status that is drawn otherwise than it says is a logged error.
void CheckEveryStatus();

}  // namespace MapSteps
