#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

// The rules of energy on the guild war's map that the server applies and the client explains.
namespace WarEnergy {

// Each defeat raises the level of weakness, which lasts a minute for each level.
constexpr int32_t kWeaknessSecondsPerLevel = 60, kMostWeakness = 5;
// By level of weakness, the share of the energy cap that it takes to leave the base.
constexpr int32_t kPercentToLeave[kMostWeakness + 1] = {10, 20, 30, 40, 50, 100};

// The energy cap of a hero of this power.
inline int64_t CapOfPower(int64_t power) {
  constexpr int64_t kLeast = 5000, kPowerForMore = 7'300'000;
  return kLeast + int64_t(std::sqrt(double(std::max(power, kPowerForMore) - kPowerForMore)));
}

}  // namespace WarEnergy
