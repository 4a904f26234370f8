#pragma once

#include "engine/base/EventBus.h"

namespace GameEventDef {

// The player has deployed a dragon, and had none deployed before.
EVENT(EVENT_FIRST_DRAGON_DEPLOYED)

}  // namespace GameEventDef
