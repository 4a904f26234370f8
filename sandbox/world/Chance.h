#pragma once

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

}  // namespace Sandbox
