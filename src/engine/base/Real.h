#pragma once

#include <charconv>
#include <concepts>

// Does what std::from_chars does for float and double, which some standard libraries lack.
template <class Real>
std::from_chars_result ReadReal(const char* first, const char* last, Real& value);

// std::from_chars for every kind of number.
template <class Number>
std::from_chars_result ReadNumber(const char* first, const char* last, Number& value) {
  if constexpr (std::integral<Number>)
    return std::from_chars(first, last, value);
  else
    return ReadReal(first, last, value);
}
