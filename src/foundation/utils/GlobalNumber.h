#pragma once

#include <cstddef>
#include <cstdint>

// A number from the first value of a row of GameGlobalConfig, whose parts are joined by ":". A
// missing row or part is 0.
int32_t GlobalNumber(int32_t row, size_t part = 0);
