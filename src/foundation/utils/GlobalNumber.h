#pragma once

#include <cstddef>
#include <string>

#include "engine/base/Shared.h"
#include "foundation/config/Ids.h"

// The value of a setting; empty without its row.
const List<std::string>& GlobalTexts(GlobalSetting setting);

// A number from the first text of a setting, whose parts are joined by ":". A missing row or part
// is 0.
int32_t GlobalNumber(GlobalSetting setting, size_t part = 0);
