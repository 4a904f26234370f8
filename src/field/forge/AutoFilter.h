#pragma once

#include <cstdint>

struct ChestAutoSetting;
struct EquipmentData;

// Returns whether the automatic mode asks the player about a piece instead of selling it. Only a
// piece that gains more than `rivalsGain` counts as one that makes the hero stronger.
bool IsWanted(const EquipmentData& piece, const ChestAutoSetting& setting, int64_t rivalsGain = 0);
