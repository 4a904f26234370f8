#pragma once

#include "data/DataManager.h"

struct GameSettingData;

// The writable state, which only the operations, pushes and replies in data/ change. No other code
// of the game includes this header; tools/lint checks that.

DataManager& EditState();
GamePlayerData& EditPlayer();
// SettingDataManager::Change also saves.
GameSettingData& EditSettings();
