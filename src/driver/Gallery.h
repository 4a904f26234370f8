#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

class Application;

// Opens the game's screens one by one, with the sample arguments of their view files.
namespace Gallery {

struct Visit {
  double milliseconds = 0;            // of work until the screen stood
  int missing = 0;                    // elements asked for in vain
  std::vector<std::string> problems;  // errors in the log, and what the screen left behind
};

std::vector<const ComponentClass*> Screens();
// Plays until somebody who owns a little of everything stands in the main scene.
void LogIn(Application& application);
Visit Open(Application& application, const ComponentClass& screen,
           const std::function<void()>& whileOpen = nullptr);

// Writes a picture of each screen and one of them all, and prints what was found. False when there
// were problems.
bool Show(Application& application, const std::string& folder);

}  // namespace Gallery
