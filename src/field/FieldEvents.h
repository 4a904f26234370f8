#pragma once

#include <string>

#include "engine/base/EventBus.h"

namespace GameEventDef {

EVENT(EVNET_USE_STRIKE_FLY)
EVENT(EVENT_EGG_FINISH)
EVENT(EVENT_CHEST_AUTO_OPEN_START)
EVENT(EVENT_SHOW_CIFU_ANIM)
EVENT(EVENT_EAT_YAO_FINISH)
EVENT(EVENT_MAINUI_MAN_TEXT_SHOW, std::string)

}  // namespace GameEventDef
