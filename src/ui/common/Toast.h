#pragma once

#include <string>

#include "engine/base/Math.h"
#include "foundation/utils/Localize.h"

// Short messages over all screens, which disappear by themselves.
namespace Toast {

void ShowToast(const std::string& text, float duration = 1);

// Shows the text of a key with its places filled: Toast::Show("Common/level_unlock", 12).
template <class... Values>
void Show(std::string_view key, const Values&... values) {
  ShowToast(Localize(key, values...));
}

// Plays the logo that opens a fight, at a place in the world.
void ShowStartFightLogo(Vec3 position);

}  // namespace Toast
