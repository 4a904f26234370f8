#pragma once

#include <stdexcept>

#include "engine/base/Random.h"

namespace Sandbox {

// Returns one of the choices, of which there must be some. The chances needn't add up to 1.
template <class Choices, class ChanceOf>
auto DrawByChance(const Choices& choices, ChanceOf chanceOf) {
  float total = 0;
  for (const auto& choice : choices) total += chanceOf(choice);
  float left = Random::Range(0.f, total);
  for (const auto& choice : choices)
    if ((left -= chanceOf(choice)) < 0) return choice;
  return choices[choices.size() - 1];
}

// Returns one of the choices, of which there must be some, all with the same chance.
template <class Choices>
auto DrawAny(const Choices& choices) {
  if (choices.empty()) throw std::out_of_range("nothing to draw from");
  return choices[size_t(Random::Range(0, int32_t(choices.size())))];
}

}  // namespace Sandbox
