#pragma once

#include "data/DataManager.h"

struct GameSettingData;

// The writable state, which only the operations, pushes and replies in data/ change. No other code
// of the game includes this header; tools/lint checks that.

DataManager& EditState();
GamePlayerData& EditPlayer();
// Also announces the new count.
void SetPropsCount(int32_t id, int64_t count);
// SettingDataManager::Change also saves.
GameSettingData& EditSettings();
