#pragma once

#include <vector>

#include "engine/ui/Pointer.h"

// What the fingers do together, for maps and the like. Fingers that went down on the UI don't
// count. Valid until the end of the frame.
namespace Gestures {

// The middle between the fingers now and in the last frame; the same without any.
Vec2 Center();
Vec2 LastCenter();
// How much wider apart the fingers are than in the last frame: 1 when they are fewer than two.
float Pinch();
// Fingers that went up in this frame after a short touch in one place.
std::vector<Pointer::Finger> Taps(bool alsoOnUI = false);

}  // namespace Gestures
