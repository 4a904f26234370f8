#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "engine/base/Calendar.h"

// A value to put into a text: any number, bool, text or date.
struct FormatValue
    : std::variant<int64_t, uint64_t, float, double, bool, std::string_view, DateTime> {
  template <class T>
  FormatValue(const T& value) : variant(Widen(value)) {}

 private:
  template <class T>
  static auto Widen(const T& value) {
    if constexpr (std::is_same_v<T, bool> || std::floating_point<T> ||
                  std::is_same_v<T, DateTime>) {
      return value;
    } else if constexpr (std::integral<T>) {
      return std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>(value);
    } else {
      return std::string_view(value);
    }
  }
};

std::string FormatValues(std::string_view pattern, std::span<const FormatValue> values);

// Fills the placeholders of a pattern: Format("{0} {1:D2}", name, 7) is "Ann 07". It never fails,
// since patterns come from translators: a missing value is 0, and a malformed placeholder stays as
// it is.
//
//   {0:D2} {0:00}          at least two digits
//   {0:f1} {0:0.0} {0:0.}  one decimal; none
//   {0:0.##}               at most two decimals
//   {0:P}                  0.05 as 5.00%
//   {0:yyyy-MM-dd HH:mm}   dates
//   {{ }}                  braces
template <class... Values>
std::string Format(std::string_view pattern, const Values&... values) {
  const FormatValue all[] = {values..., 0};
  return FormatValues(pattern, {all, sizeof...(Values)});
}
