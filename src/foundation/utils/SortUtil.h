#pragma once

#include <string>

#include "engine/base/Shared.h"

// Sorts a map by its keys, as a dictionary of the system's language would, and returns it.
namespace SortUtil {

Map<std::string, std::string>& SortAscend(Map<std::string, std::string>& map);
Map<std::string, std::string>& SortDescend(Map<std::string, std::string>& map);

}  // namespace SortUtil
