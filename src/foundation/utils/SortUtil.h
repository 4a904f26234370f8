#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Shared.h"

// Puts a map into the order of its keys.
namespace SortUtil {

template <class Before>
Map<std::string, std::string>& Sort(Map<std::string, std::string>& map, Before before) {
  std::vector<std::pair<std::string, std::string>> entries(map.begin(), map.end());
  std::sort(entries.begin(), entries.end(),
            [&](auto& a, auto& b) { return before(a.first, b.first); });
  map.clear();
  for (auto& [key, value] : entries) map[key] = std::move(value);
  return map;
}

inline auto& SortAscend(Map<std::string, std::string>& map) { return Sort(map, std::less()); }
inline auto& SortDescend(Map<std::string, std::string>& map) { return Sort(map, std::greater()); }

}  // namespace SortUtil
