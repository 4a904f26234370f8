#pragma once

struct GiftedConfig;

// Returns whether red dots lead the player to the next level of this gifted talent. It must belong
// to the highest open tier.
bool HasUpgradeDot(const GiftedConfig& row);
