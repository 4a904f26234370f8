#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>

// Returns how full a bar is that leads to rewards. Their marks divide it into `parts` of the same
// length, however far apart the values are that they stand for; between two marks it fills evenly.
// `valueOf` gets the value of a row, and `start` is that of the bar's beginning.
template <class Rows, class ValueOf>
float FillBetweenMarks(int64_t value, const Rows& rows, ValueOf valueOf, size_t parts,
                       int64_t start = 0) {
  float passed = 0;
  for (auto& row : rows) {
    int64_t mark = std::invoke(valueOf, *row);
    if (value < mark) {
      if (value > start) passed += float(value - start) / float(mark - start);
      break;
    }
    ++passed;
    start = mark;
  }
  return std::min(passed / float(parts), 1.f);
}
