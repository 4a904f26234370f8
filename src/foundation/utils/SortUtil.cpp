#include "foundation/utils/SortUtil.h"

#include <unicode/coll.h>

#include <algorithm>
#include <memory>

namespace {

void SortByKey(Map<std::string, std::string>& map, UCollationResult order) {
  // A system without a language would be sorted by bytes.
  icu::Locale locale = icu::Locale::getDefault();
  if (std::string_view(locale.getVariant()) == "POSIX") locale = icu::Locale::getRoot();
  UErrorCode status = U_ZERO_ERROR;
  std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(locale, status));
  if (U_FAILURE(status)) throw std::runtime_error(u_errorName(status));

  std::vector<std::pair<std::string, std::string>> entries(map.begin(), map.end());
  std::sort(entries.begin(), entries.end(), [&](auto& a, auto& b) {
    return collator->compareUTF8(a.first, b.first, status) == order;
  });
  map.clear();
  for (auto& [key, value] : entries) map[key] = std::move(value);
}

}  // namespace

Map<std::string, std::string>& SortUtil::SortAscend(Map<std::string, std::string>& map) {
  SortByKey(map, UCOL_LESS);
  return map;
}

Map<std::string, std::string>& SortUtil::SortDescend(Map<std::string, std::string>& map) {
  SortByKey(map, UCOL_GREATER);
  return map;
}
