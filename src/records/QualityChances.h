#pragma once

#include <array>
#include <cstdint>
#include <optional>

// The chance of each quality from 1 to 9 for a part that is found or built.
using QualityChances = std::array<float, 9>;

// What the weights in a row are meant to sum to.
constexpr double kWeightScale = 10000;

// Reads the chances that hold once so much material has been spent. The weights are divided by
// `scale`, or else by their sum. All chances are 0 where the table has no row. `Row` is
// DragonSoulQualityConfig or TreasureQualityConfig.
template <class Row>
QualityChances QualityChancesAt(int64_t material, std::optional<double> scale);
