#include "engine/text/PackageFonts.h"

#include <fmt/core.h>

#include <algorithm>
#include <sstream>

#include "engine/assets/Assets.h"
#include "engine/text/FontSet.h"

namespace {

struct FallbackRange {
  uint32_t first = 0, last = 0;
  std::string font;
};

Font::Load FromPackage(std::string name) {
  return [name](size_t piece) {
    std::string key = fmt::format("{}.{}", name, piece);
    return Assets::Current().Find(key) ? Assets::Read(key) : "";
  };
}

// The file lists them in ascending order.
std::vector<FallbackRange> ReadFallbackRanges() {
  std::vector<FallbackRange> ranges;
  if (!Assets::Current().Find("FallbackFonts")) return ranges;
  std::istringstream lines(Assets::Read("FallbackFonts"));
  for (FallbackRange range; lines >> std::hex >> range.first >> range.last >> range.font;)
    ranges.push_back(range);
  return ranges;
}

}  // namespace

void AddPackageFonts(FontSet& fonts) {
  for (const char* name : {"vale-text", "vale-bold", "vale-cjk"})
    if (!fonts.Find(name)) fonts.Add(name, FromPackage(name));

  fonts.fallbackFor = [&fonts,
                       ranges = std::vector<FallbackRange>()](uint32_t character) mutable -> Font* {
    if (ranges.empty()) ranges = ReadFallbackRanges();
    auto range = std::ranges::lower_bound(ranges, character, {}, &FallbackRange::last);
    if (range == ranges.end() || character < range->first) return nullptr;
    Font* known = fonts.Find(range->font);
    return known ? known : fonts.AddFallback(range->font, FromPackage(range->font));
  };
}
