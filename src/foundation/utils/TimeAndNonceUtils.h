#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Calendar.h"

namespace TimeAndNonceUtils {

// Despite their names, these count seconds from 2000-01-01 00:00.
double ConvertToUnixTime(DateTime time);
DateTime ConvertFromUnixTime(double seconds);

// The parts of a duration. Only the hours have no upper bound.
inline int32_t GetHours(float totalSeconds) { return int32_t(totalSeconds / 3600); }
inline int32_t GetMinutes(float totalSeconds) { return int32_t(totalSeconds / 60) % 60; }
inline int32_t GetSeconds(float totalSeconds) { return int32_t(totalSeconds) % 60; }

// The key repeats as often as needed. An empty one changes nothing.
std::u16string XOROperator(std::u16string input, std::u16string_view key);
// In lowercase hexadecimal digits.
std::string GenerateSHA256NonceFromRawNonce(std::string_view raw);
// Uses the cryptographic random generator. Throws std::invalid_argument for a length below 1.
std::string GenerateRandomString(int32_t length);

}  // namespace TimeAndNonceUtils
