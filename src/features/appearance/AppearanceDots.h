#pragma once

struct AppearanceConfig;

// Returns whether red dots lead the player to this look, which he can unlock or upgrade.
bool HasLookDot(const AppearanceConfig& row);
