#pragma once

#include <cstdint>
#include <optional>

struct GameData;

// A rise in rank needs a full bar of experience.
bool IsExpBarFull(const GameData& game);

// The gold that the next upgrade of the forge costs. There is none while an upgrade runs, and at
// the highest level.
std::optional<int64_t> ForgeUpgradePrice(const GameData& game);
