#pragma once

#include "engine/base/Shared.h"

struct UnionBossData;

// Changes in the state of the player's guild that have more than one cause.

// Stores what is known of the guild's boss, and announces it. None means that there is no boss.
void StoreGuildBoss(const Ptr<UnionBossData>& boss);
// The player has no guild any more. Its record stays until the next one arrives.
void ForgetGuild();
