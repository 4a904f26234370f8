#pragma once

#include <functional>

#include "progress/RedPointConst.h"

namespace GuildWar {

// A callback for the reply of a claim. It asks whether more can be claimed there, also when the
// screen has closed by then.
std::function<void()> RecountingDot(RedPointConst point, std::function<void()> then);

}  // namespace GuildWar
