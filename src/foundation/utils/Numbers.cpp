#include "foundation/utils/Numbers.h"

#include <charconv>
#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"

std::string Utils::NumberToString(int64_t number, int32_t decimals) {
  return number < 0 ? std::to_string(number) : NumberToString(uint64_t(number), decimals);
}

std::string Utils::NumberToString(uint64_t number, int32_t decimals) {
  struct Unit {
    uint64_t first;  // number that is written in it
    float size;
    const char* name;
  };
  static constexpr Unit units[] = {{100'000'000'000'000, 1e12f, " T"},
                                   {100'000'000'000, 1e9f, " B"},
                                   {100'000'000, 1e6f, " M"},
                                   {100'000, 1e3f, " K"}};
  for (const Unit& unit : units)
    if (number >= unit.first) return FormatDecimal(float(number) / unit.size, decimals) + unit.name;
  return std::to_string(number);
}

std::string Utils::FormatDecimal(float number, int32_t decimals) {
  return Format("{0:0." + std::string(size_t(std::max(decimals, 0)), '#') + "}", number);
}

Color Utils::GetColor(std::string_view text) {
  std::string_view digits = Utf8::Trim(text);
  digits.remove_prefix(std::min(digits.find_first_not_of('#'), digits.size()));
  uint32_t rgb = 0;
  const char* last = digits.data() + digits.size();
  bool read = std::from_chars(digits.data(), last, rgb, 16).ptr == last && !digits.empty();
  if (!read || text.size() < 6 || text.size() > 7)
    throw std::invalid_argument("Color string exception:" + std::string(text));
  return Color::Hex(rgb);
}

std::string FloatExtensions::ToPercentage(float value) {
  if (value < 0) Log::Error("Value={} must be between 0 and 1.", value);
  return Utils::FormatDecimal(value * 100, 2) + "%";
}
