#pragma once

#include "foundation/config/Activities.h"
#include "sandbox/world/Items.h"

// What the lucky wheel, the wish tree and the special box share. Each is a row of LuckyConfig.

namespace Sandbox {

void PayForDraws(Player& player, const LuckyConfig& lottery, int32_t count);

enum class Prizes { Any, Rare };

// Leaves out the rare prizes that have reached their limit, and counts one that is drawn in
// `rareWon`. When no rare prize is left, any other comes in its place.
AssertUpdate DrawPrize(const Ptr<LuckyConfig>& lottery, Map<int32_t, int32_t>& rareWon,
                       Prizes wanted = Prizes::Any);

}  // namespace Sandbox
