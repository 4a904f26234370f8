/*
 * Derives every number from one shared 64-bit state that each call of Next advances. After a seed,
 * the results therefore depend on the order and number of calls.
 */
#include "engine/base/Random.h"

#include <fmt/format.h>

#include <chrono>
#include <random>
#include <utility>

namespace {
uint64_t state = uint64_t(std::chrono::steady_clock::now().time_since_epoch().count());
}

void Random::Seed(uint64_t seed) { state = seed; }

uint32_t Random::Next() {
  // SplitMix64, which works well with any seed.
  uint64_t mixed = state += 0x9E3779B97F4A7C15;
  mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9;
  mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EB;
  return uint32_t(mixed >> 32);
}

// Keeps 24 bits, which a float holds exactly. Rounding all 32 could yield 1.
float Random::Value() { return float(Next() >> 8) * 0x1p-24f; }

float Random::Range(float least, float most) { return least + (most - least) * Value(); }

int32_t Random::Range(int32_t least, int32_t limit) {
  if (limit <= least) return least;
  // Scales by the high half of the product: for 10 to 16, a Next of 0x80000000 gives 10 + 3 = 13.
  // The 64-bit difference can't overflow.
  return int32_t(least + int64_t(uint64_t(Next()) * uint64_t(int64_t(limit) - least) >> 32));
}

std::string Random::Guid() {
  uint32_t a = Next(), b = Next(), c = Next(), d = Next();
  // Sets the bits that mark a random GUID: version 4, variant 1.
  b = (b & 0xFFFF0FFF) | 0x4000;
  c = (c & 0x3FFFFFFF) | 0x80000000;
  return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:04x}{:08x}", a, b >> 16, b & 0xFFFF, c >> 16,
                     c & 0xFFFF, d);
}

std::string Random::UniqueGuid() {
  static std::random_device device;
  uint64_t unique = device();
  // Puts the seeded state aside while the GUID is made, so later numbers stay the same.
  uint64_t seeded = std::exchange(state, unique << 32 | device());
  std::string guid = Guid();
  state = seeded;
  return guid;
}
