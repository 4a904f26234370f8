#pragma once

#include <cstdint>

#include "engine/base/EventBus.h"

// What the offline game's quests count. Nothing raises the first three.
namespace GameEventDef {

EVENT(EVENT_PVP_END)
EVENT(EVENT_SELL_EQUIPMENT_GOLD, int64_t)
EVENT(EVENT_GAME_STAGE)
EVENT(EVENT_RES_DUNGEON_LEVEL)
EVENT(EVENT_GENIE_CATCH)
EVENT(EVENT_GENIE_UPGRADE)
EVENT(EVENT_GENIE_DEVOUR)

}  // namespace GameEventDef
