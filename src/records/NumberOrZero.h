#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/Utf8.h"

// Reads a number that the tables or the server write as a text. Any other text counts as 0.
template <class Number = int32_t>
Number NumberOrZero(std::string_view text) {
  Number number = 0;
  return Utf8::ParseNumber(text, number) ? number : 0;
}
