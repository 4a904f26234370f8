#pragma once

#include <string>

struct DrawList;

// What a window shows beside the canvas when it is wider or taller than that may be.
namespace Surround {

// The key of a picture that is scaled to cover the window.
void SetPicture(std::string key);

// Fills `list` with the picture and a frame around the canvas, in a space that covers the window.
// Returns false when the canvas leaves nothing of the window.
bool Collect(DrawList& list);

}  // namespace Surround
