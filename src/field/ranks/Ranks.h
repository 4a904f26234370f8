#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Shared.h"

struct LevelTaskConfig;
struct UpgradeTask;

// Each rank caps the hero's level. Most are left by a pill, the last of a title by a promotion.
namespace Ranks {

std::string NameOf(int32_t rankId);
bool EndsWithPromotion(int32_t rankId);
// Returns the current rank's row when there is no higher one.
Ptr<LevelTaskConfig> NextRowOf(const UpgradeTask& rank);
bool IsHighest(const UpgradeTask& rank);

// A rise in rank is under way for as long as the callback of its request keeps a `Rise`. No second
// one may begin meanwhile. It lapses after ten seconds, since the reply may never come.
using Rise = std::shared_ptr<const void>;
Rise HoldRise();
bool IsRising();

void PlayRewardSound();

}  // namespace Ranks
