#pragma once

struct ChestAutoSetting;
struct EquipmentData;

// Whether the automatic mode asks the player about a piece instead of selling it.
bool IsWanted(const EquipmentData& piece, const ChestAutoSetting& setting);
