#pragma once

#include "engine/base/Shared.h"

struct EquipmentData;
struct PropsConfig;

// Returns the piece of equipment that an item's row describes. Throws when its values are
// malformed.
Ptr<EquipmentData> PieceOfItem(const PropsConfig& item);
