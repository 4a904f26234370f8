#include "engine/base/Utf8.h"

#include <charconv>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>

namespace Utf8 {

std::string_view Trim(std::string_view text) {
  auto isSpace = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
  while (!text.empty() && isSpace(text.front())) text.remove_prefix(1);
  while (!text.empty() && isSpace(text.back())) text.remove_suffix(1);
  return text;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  if (text.empty()) return pieces;
  for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1)) {
    pieces.push_back(text.substr(0, end));
  }
  pieces.push_back(text);
  return pieces;
}

template <class Number>
bool ParseNumber(std::string_view text, Number& value) {
  text = Trim(text);
  if (text.starts_with('+')) text.remove_prefix(1);
  Number parsed;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), parsed);
  bool read = error == std::errc() && end == text.data() + text.size();
  if constexpr (std::integral<Number>) {
    if (!read) {
      constexpr double Lowest = double(std::numeric_limits<Number>::min());
      constexpr double Beyond = double(std::numeric_limits<Number>::max() / 2 + 1) * 2;
      double number;
      read = ParseNumber(text, number) && number >= Lowest && number < Beyond &&
             number == std::trunc(number);
      if (read) parsed = Number(number);
    }
  } else {
    read = read && std::isfinite(parsed);
  }
  if (read) value = parsed;
  return read;
}
template bool ParseNumber(std::string_view, int32_t&);
template bool ParseNumber(std::string_view, uint32_t&);
template bool ParseNumber(std::string_view, int64_t&);
template bool ParseNumber(std::string_view, uint64_t&);
template bool ParseNumber(std::string_view, float&);
template bool ParseNumber(std::string_view, double&);

}  // namespace Utf8
