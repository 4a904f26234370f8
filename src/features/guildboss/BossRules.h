#pragma once

#include "engine/base/Shared.h"

struct UnionBossBattleData;
struct UnionBossConfig;
struct UnionBossData;

namespace GuildBoss {

// Each round of a fight is against the next level. Rounds count from 0.
Ptr<UnionBossConfig> LevelOfRound(const UnionBossBattleData& fight, size_t round);

// Returns the record as it is after a fight: one try less, the guild's new total, and the level
// and health at which the fight's rounds end. A level that the last round kills is followed by the
// next one, or rises again if there is none.
UnionBossData AfterFight(UnionBossData boss, const UnionBossBattleData& fight);

}  // namespace GuildBoss
