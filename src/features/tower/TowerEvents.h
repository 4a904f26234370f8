/*
 * Declares the events for the tower's buffs and its automatic mode; two of the four carry a value.
 */
#pragma once

#include "engine/base/EventBus.h"
#include "engine/base/Shared.h"

struct DungeonBonusAttributeData;

namespace GameEventDef {

EVENT(EVENT_DUNGEON_BUFF_CHANGE, List<Ptr<DungeonBonusAttributeData>>)
EVENT(EVENT_DUNGEON_BUFF_SUB)
EVENT(EVENT_DUNGEON_AUTO_CHANGE, bool)
EVENT(EVENT_DUNGEON_SET_AUTO_IN_BUFF_PICK)

}  // namespace GameEventDef
