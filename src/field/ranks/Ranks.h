#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Shared.h"

struct LevelTaskConfig;
struct UpgradeTask;

// Each rank caps the hero's level. Most are left by a pill, the last of a title by a promotion.
namespace Ranks {

std::string NameOf(int32_t rankId);
// Returns the current rank's row when there is no higher one.
Ptr<LevelTaskConfig> NextRowOf(const UpgradeTask& rank);
bool IsHighest(const UpgradeTask& rank);

// Asks the server for the next rank. Until the answer is known, no second rise may begin.
void Rise();
bool IsRising();

void PlayRewardSound();

}  // namespace Ranks
