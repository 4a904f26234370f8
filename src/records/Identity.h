#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Utf8.h"

// A number by which a server knows an account, a dragon and the like. It is read exactly, while
// numbers that the game counts with are kept away from the limits of their types.
struct Identity {
  int64_t number = 0;

  Identity(int64_t number = 0) : number(number) {}
  operator int64_t() const { return number; }
};

inline bool Parse(std::string_view text, Identity& value) {
  return Utf8::ParseNumber(text, value.number);
}
inline std::string Print(const Identity& value) { return std::to_string(value.number); }
