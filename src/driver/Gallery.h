#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "ui/Arguments.h"

class Autopilot;

// Opens the game's screens one by one, with the sample arguments of their view files.
namespace Gallery {

struct Visit {
  double milliseconds = 0;  // of the client's longest frame while a sample first opened
  // Broken samples, logged errors, refused commands, faults of the layout, and leaks.
  std::vector<std::string> problems;
};

// Is called while a screen shows one of its samples; the name is empty for the plain `sample`.
using OnShown = std::function<void(const std::string& sample)>;

std::vector<const ComponentClass*> Screens();
// The veteran's share of an event is gone once its time has passed, so the screens whose samples
// skip time come last here.
std::vector<const ComponentClass*> ScreensInVisitingOrder();
// Reads a sample from a screen's view file. Throws std::runtime_error unless it is a JSON list.
Arguments ReadSample(std::string sample);
// The folder below assets/views that holds the screen's view; empty when there is none.
std::string FeatureOf(const ComponentClass& screen);
// Opens and closes the screen with each of its samples.
Visit Open(Autopilot& pilot, const ComponentClass& screen, const OnShown& onShown = nullptr);

// Writes a picture of each screen whose "FEATURE/NAME" contains the pattern, in which * stands for
// anything, and a contact sheet for each feature. Prints the problems, and returns false if there
// were any. The scene is destroyed afterwards.
bool Show(Autopilot& pilot, const std::string& folder, const std::string& pattern);

}  // namespace Gallery
