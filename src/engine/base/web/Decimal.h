#pragma once

#include <charconv>
#include <cstdint>
#include <cstdlib>
#include <string>

// Reads a decimal number like std::from_chars, except for "inf" and "nan", which it refuses.
inline std::from_chars_result ReadDecimal(const char* first, const char* last, double& value) {
  // Up to 15 digits and these powers are exact in a double, so one division rounds correctly.
  static constexpr double kPowers[] = {1e0, 1e1, 1e2,  1e3,  1e4,  1e5,  1e6,  1e7,
                                       1e8, 1e9, 1e10, 1e11, 1e12, 1e13, 1e14, 1e15};
  const char* at = first;
  bool isNegative = at != last && *at == '-';
  if (isNegative) ++at;
  uint64_t digits = 0;
  int count = 0, decimals = 0;
  auto readDigits = [&] {
    const char* start = at;
    for (; at != last && *at >= '0' && *at <= '9'; ++at) digits = digits * 10 + uint64_t(*at - '0');
    count += int(at - start);
    return int(at - start);
  };
  readDigits();
  if (at != last && *at == '.') ++at, decimals = readDigits();
  if (count == 0) return {first, std::errc::invalid_argument};
  if (count <= 15 && (at == last || (*at != 'e' && *at != 'E'))) {
    value = double(digits) / kPowers[decimals];
    if (isNegative) value = -value;
    return {at, std::errc()};
  }
  // A "0x" doesn't get here, because it ends after its zero.
  std::string text(first, last);
  char* end;
  value = std::strtod(text.c_str(), &end);
  return {first + (end - text.c_str()), std::errc()};
}
