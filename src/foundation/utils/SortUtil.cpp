/*
 * Sorts a map in place by copying its entries out, ordering them by the rules of the language and
 * inserting them again.
 */
#include "foundation/utils/SortUtil.h"

#include <algorithm>
#include <vector>

#include "engine/base/Language.h"

namespace {

template <class IsBefore>
Map<std::string, std::string>& SortByKey(Map<std::string, std::string>& map, IsBefore isBefore) {
  std::vector<std::pair<std::string, std::string>> entries(map.begin(), map.end());
  std::sort(entries.begin(), entries.end(),
            [&](auto& a, auto& b) { return isBefore(a.first, b.first); });
  map.clear();
  // This relies on the map keeping the order in which keys are inserted.
  for (auto& [key, value] : entries) map[key] = std::move(value);
  return map;
}

}  // namespace

Map<std::string, std::string>& SortUtil::SortAscend(Map<std::string, std::string>& map) {
  return SortByKey(map, Language::IsSortedBefore);
}

Map<std::string, std::string>& SortUtil::SortDescend(Map<std::string, std::string>& map) {
  // Swaps the arguments instead of negating the result, since std::sort needs false for equal
  // keys.
  return SortByKey(map, [](auto& a, auto& b) { return Language::IsSortedBefore(b, a); });
}
