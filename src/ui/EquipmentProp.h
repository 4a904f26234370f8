#pragma once

#include "foundation/utils/Loading.h"

struct EquipmentData;
struct PropsConfig;

namespace Utils {

// Returns the piece of equipment that an item's row describes, and adds a cell for it, which the
// callback gets in a later frame. Throws when the row's values are malformed.
Ptr<EquipmentData> AddEquipmentProp(Node* parent, const Ptr<PropsConfig>& row, OnNode callback = {},
                                    bool isShowName = false);

}  // namespace Utils
