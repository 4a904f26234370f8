#pragma once

#include <functional>
#include <string>

namespace Assets {

// Set where bundles may come later than the game that needs them, as on the web. Returns whether
// the file is there; if not, it is brought soon. Its pictures are left out until then.
inline std::function<bool(const std::string& bundleFile)> IsDelivered;

// For some seconds the screen keeps its picture while the next one lacks any that it shows.
void AwaitPictures();
bool AwaitsPictures();

// Set where the player is shown that he waits for pictures. Runs when that begins and ends.
inline std::function<void(bool isWaiting)> OnWait;

}  // namespace Assets
