#pragma once

#include <cstdint>

#include "engine/base/Reflect.h"

// A number by which a server knows an account, a dragon and the like. It is read exactly, while
// numbers that the game counts with are kept away from the limits of their types.
struct Identity {
  int64_t number = 0;

  Identity(int64_t number = 0) : number(number) {}
  operator int64_t() const { return number; }
};

template <>
struct reflect::Of<Identity> {
  static constexpr TypeInfo Make() {
    return {.kind = Kind::Int64, .name = "Identity", .copy = Copy<Identity>};
  }
};
