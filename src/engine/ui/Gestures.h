#pragma once

#include <vector>

#include "engine/ui/Pointer.h"

// What the fingers do together, for maps and the like. Unless fingers are given, those count
// that went down beside the UI. Valid until the end of the frame.
namespace Gestures {

using Fingers = std::vector<Pointer::Finger>;

// Without a palm that rests there.
Fingers BesideUI();
// The middle between the fingers now and in the last frame; the same without any.
Vec2 Center(const Fingers& fingers = BesideUI());
Vec2 LastCenter(const Fingers& fingers = BesideUI());
// How much wider apart the fingers are than in the last frame: 1 when they are fewer than two. The
// mouse wheel does the same.
float Pinch(const Fingers& fingers = BesideUI());
// Fingers that went up in this frame after a short touch in one place.
Fingers Taps(bool alsoOnUI = false);

}  // namespace Gestures
