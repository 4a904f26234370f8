#pragma once

struct GameData;

// A rise in rank needs a full bar of experience.
bool IsExpBarFull(const GameData& game);
