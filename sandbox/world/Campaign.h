#pragma once

#include <cstdint>

namespace Sandbox {

// Returns the id of the last campaign level whose monster is a match for a hero of this level.
int32_t LastCampaignLevelFor(int32_t heroLevel);

}  // namespace Sandbox
