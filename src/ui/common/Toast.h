#pragma once

#include <string>

#include "engine/base/Math.h"

// Short messages over everything else, which go by themselves.
namespace Toast {

void ShowToast(const std::string& text, float duration = 1);

// For what has no screen yet.
void ShowNotOpen();

// Opens a fight, at a place in the world.
void ShowStartFightLogo(Vec3 position);

}  // namespace Toast
