#pragma once

#include "data/DataManager.h"

// The writable state, which only the operations, pushes and replies in data/ change. No code
// elsewhere includes this header; tools/lint checks that.

DataManager& EditState();
GamePlayerData& EditPlayer();
