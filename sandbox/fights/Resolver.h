#pragma once

#include <span>

#include "engine/base/Random.h"
#include "sandbox/fights/Fighter.h"

namespace Sandbox {

constexpr int32_t kUsualRounds = 15;

// Computes a fight; the same fighters and seed give the same record. The left side wins only by a
// kill. Both fighters keep their wounds. The mode adds the rewards.
Ptr<BattleData> ResolveFight(Fighter& left, Fighter& right, int32_t maxRounds = kUsualRounds,
                             uint32_t seed = Random::Next());

// The monsters enter one after another, and damage beyond a death is lost. Playback never counts a
// chain as won, so neither does the record: the monsters' health tells which of them fell.
Ptr<BattleData> ResolveChain(Fighter& left, std::span<Fighter> monsters,
                             int32_t maxRounds = kUsualRounds, uint32_t seed = Random::Next());

}  // namespace Sandbox
