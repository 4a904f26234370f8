#pragma once

#include "foundation/GameEventDef.h"

namespace GameEventDef {

// One of today's counts below may have changed.
EVENT(EVENT_DUNGEON_TRIES_UPDATE)

}  // namespace GameEventDef

// What the player has used today of the devil lair and the secret realm.
namespace DungeonTries {

// The menu and the red point count from this, whatever the realm's own table says.
constexpr int32_t kRealmFightsADay = 5;

int32_t Sweeps();
int32_t SweepsLeft();
int32_t RealmFights();

}  // namespace DungeonTries
