#pragma once

#include <functional>
#include <string>

#include "engine/assets/Manifest.h"

namespace Assets {

// Set where bundles may come later than the game that needs them, as on the web. Returns whether
// this part of the file is there; if not, it is brought soon.
inline std::function<bool(const std::string& bundleFile, size_t start, size_t size)> IsDelivered;
// Returns the same for an asset. Pictures and letters are left out until then, and sounds begin
// then.
bool IsThere(const Manifest::Asset& asset);

// For some seconds the screen keeps its picture while the next one lacks any that it shows.
void AwaitPictures();
void StopAwaitingPictures();
bool AwaitsPictures();

// Set where the player is shown that he waits for pictures. Runs when that begins and ends.
inline std::function<void(bool isWaiting)> OnWait;

}  // namespace Assets
