/*
 * Writes numbers, prices, shares and labels as the player reads them, and parses colours. Large
 * numbers go through Shorten, which picks a unit, counts whole steps of the last decimal shown and
 * hands them to WriteFixed. This part works in integers, so no digits are lost to floating point.
 * The labels take their wording from the "Numbers" texts.
 */
#include "foundation/utils/Numbers.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "foundation/utils/Localize.h"

namespace {

// An exponent of 0 or less gives 1, and 19 is the highest whose power fits into 64 bits.
uint64_t PowerOfTen(int32_t exponent) {
  uint64_t power = 1;
  while (exponent-- > 0) power *= 10;
  return power;
}

// "1285" hundredths are "12.85", and 1200 are "12".
std::string WriteFixed(uint64_t steps, int32_t decimals) {
  while (decimals > 0 && steps % 10 == 0) steps /= 10, --decimals;
  std::string text = std::to_string(steps / PowerOfTen(decimals));
  // The fraction is padded with zeros on the left: 1205 hundredths are "12.05", not "12.5".
  return decimals ? fmt::format("{}.{:0{}}", text, steps % PowerOfTen(decimals), decimals) : text;
}

// With the units "6 M|9 B" and two decimals, 12'850'000 gets 6 zeros and a step of 10'000. That
// makes 1285 steps, written as "12.85 M".
std::string Shorten(uint64_t number, int32_t decimals, bool roundsUp) {
  constexpr uint64_t kFirstShort = 1'000'000;
  if (number < kFirstShort) return std::to_string(number);
  // Each unit is its number of zeros and its name: "6 M|9 B".
  std::string units = Localize("Numbers/units");
  int32_t zeros = 0;
  std::string_view name;
  for (std::string_view unit : Utf8::Split(units, '|')) {
    int32_t size = 0;
    auto read = std::from_chars(unit.data(), unit.data() + unit.size(), size);
    // Stops at the first unit that is too large, so the text must list the units from small to
    // large.
    if (number < PowerOfTen(size)) break;
    zeros = size;
    name = unit.substr(size_t(read.ptr - unit.data()));
  }
  // Four digits before the point are exact enough: with a unit of 4 zeros, 12'850'000 is 1285
  // units and gets no decimals.
  if (number / PowerOfTen(zeros) >= 1000) decimals = 0;
  // The limit matters when there are more decimals than zeros, or when no unit fits: the step is
  // then 1 and the number is written exactly.
  uint64_t step = PowerOfTen(std::max(zeros - decimals, 0));
  // Any remainder adds a step when rounding up: a price of 12'850'001 becomes 1286 steps, or
  // "12.86 M".
  uint64_t steps = number / step + (roundsUp && number % step > 0);
  return WriteFixed(steps, std::min(decimals, zeros)) + std::string(name);
}

}  // namespace

std::string Utils::NumberToString(int64_t number, int32_t decimals) {
  // Negative numbers must not reach the unsigned version, where they would turn into huge ones.
  return number < 0 ? std::to_string(number) : NumberToString(uint64_t(number), decimals);
}

std::string Utils::NumberToString(uint64_t number, int32_t decimals) {
  return Shorten(number, decimals, false);
}

std::string Utils::PriceToString(int64_t price) {
  return price < 0 ? std::to_string(price) : Shorten(uint64_t(price), 2, true);
}

std::string Utils::ProgressText(int64_t done, int64_t goal) {
  // The count is held between 0 and the goal: -5 of 100 is "0/100", and 130 of 100 is "100/100".
  return NumberToString(std::min(std::max<int64_t>(done, 0), goal)) + "/" + NumberToString(goal);
}

std::string Utils::LevelText(int32_t level) { return Localize("Numbers/level", level); }

std::string Utils::LevelText(std::string_view name, int32_t level) {
  return Localize("Numbers/name_with_level", name, level);
}

std::string Utils::ValeName(std::string_view serverId) {
  return Localize("Numbers/vale", Texts::Literal(std::string(serverId)));
}

std::string Utils::StarText(int32_t stars) { return Localize("Numbers/stars", stars); }

std::string Utils::GainText(std::string_view name, std::string_view amount) {
  return Localize("Numbers/gain", name, amount);
}

std::string Utils::ShareText(double share) {
  constexpr double kSmall = 0.01;
  // 0.456 is rounded to 0.46 first and gives "46%", while 0.0034 goes through unrounded and gives
  // "0.34%".
  return FloatExtensions::ToPercentage(
      float(share < kSmall ? share : std::nearbyint(share * 100) / 100));
}

std::string Utils::FormatDecimal(float number, int32_t decimals) {
  // Each "#" is an optional digit, so 2 decimals make the pattern "{0:0.##}".
  return Format("{0:0." + std::string(size_t(std::max(decimals, 0)), '#') + "}", number);
}

Color Utils::GetColor(std::string_view text) {
  std::string_view digits = Utf8::Trim(text);
  digits.remove_prefix(std::min(digits.find_first_not_of('#'), digits.size()));
  uint32_t rgb = 0;
  const char* last = digits.data() + digits.size();
  // The number must reach the last character: in "FF80G0" it ends at the G, so the text is
  // refused.
  bool read = std::from_chars(digits.data(), last, rgb, 16).ptr == last && !digits.empty();
  if (!read || text.size() < 6 || text.size() > 7)
    throw std::invalid_argument("Color string exception:" + std::string(text));
  return Color::Hex(rgb);
}

std::string FloatExtensions::ToPercentage(float value) {
  // This only logs; the text is still made from the negative value.
  if (value < 0) Log::Error("Value={} must be between 0 and 1.", value);
  return Utils::FormatDecimal(value * 100, 2) + "%";
}
