#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

// Writes each kind of number in one way, in the player's language, and parses the colours of
// tables.
namespace Utils {

// From a million on in units of the language: 12'850'000 is "12.85 M", or "1285万" in Chinese.
// Rounds down, so that nobody seems to own more than he does. Negative numbers are written in full.
std::string NumberToString(int64_t number, int32_t decimals = 2);
std::string NumberToString(uint64_t number, int32_t decimals = 2);
inline std::string NumberToString(int32_t number, int32_t decimals = 2) {
  return NumberToString(int64_t(number), decimals);
}
// The same, rounded up: who seems to have enough for a price can pay it.
std::string PriceToString(int64_t price);
// "30/100": how far a count has come. It stops at the goal, however much more has been done.
std::string ProgressText(int64_t done, int64_t goal);
// Formats a power value.
inline std::string FormatedBattle(int64_t value) { return NumberToString(value); }

std::string LevelText(int32_t level);                                  // "Lv12"
std::string LevelText(std::string_view name, int32_t level);           // "Light Sword Lv12"
std::string ValeName(std::string_view serverId);                       // "Vale 2"
std::string StarText(int32_t stars);                                   // "3-star"
std::string GainText(std::string_view name, std::string_view amount);  // "Attack +3%"
// A part of a whole: 0.456 is "46%". Below one percent there are up to two decimals.
std::string ShareText(double share);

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
