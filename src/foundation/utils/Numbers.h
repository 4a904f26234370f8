#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

// Formats numbers for display, and parses the colours of tables.
namespace Utils {

// 123456 is "123.46 K"; K, M, B and T begin at 100,000 of the unit before. What is smaller, and
// every negative number, is written in full.
std::string NumberToString(int64_t number, int32_t decimals = 2);
std::string NumberToString(uint64_t number, int32_t decimals = 2);
inline std::string NumberToString(int32_t number, int32_t decimals = 2) {
  return NumberToString(int64_t(number), decimals);
}
// Formats a power value.
inline std::string FormatedBattle(int64_t value) { return NumberToString(value); }

// Rounds to at most `decimals` places and drops trailing zeros.
std::string FormatDecimal(float number, int32_t decimals);

// "#FF8000" or "FF8000"; anything else throws std::invalid_argument.
Color GetColor(std::string_view text);
inline Color ToColor(std::string_view text) { return GetColor(text); }

}  // namespace Utils

namespace FloatExtensions {

// 0.1234 is "12.34%".
std::string ToPercentage(float value);

}  // namespace FloatExtensions
