#pragma once

#include <string_view>

namespace Hud {

// Runs the handler of a main-screen button. Returns false when there is none of that name.
bool EnterFeature(std::string_view handler);

}  // namespace Hud
