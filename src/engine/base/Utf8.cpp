#include "engine/base/Utf8.h"

#include <unicode/bytestream.h>
#include <unicode/casemap.h>
#include <unicode/utf8.h>

#include <charconv>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>

namespace {

using CaseMapping = void(const char* locale, uint32_t options, icu::StringPiece, icu::ByteSink&,
                         icu::Edits*, UErrorCode&);

std::string Mapped(std::string_view text, CaseMapping* map) {
  std::string mapped;
  icu::StringByteSink sink(&mapped);
  UErrorCode error = U_ZERO_ERROR;
  map("", 0, text, sink, nullptr, error);
  return mapped;
}

}  // namespace

namespace Utf8 {

char32_t Next(std::string_view text, size_t& at) {
  char32_t character;
  U8_NEXT_OR_FFFD(text.data(), at, text.size(), character);
  return character;
}

void Append(std::string& text, char32_t character) {
  char bytes[U8_MAX_LENGTH];
  size_t count = 0;
  U8_APPEND_UNSAFE(bytes, count, character);
  text.append(bytes, count);
}

size_t Length16(std::string_view text) {
  size_t units = 0;
  for (size_t at = 0; at < text.size();) units += Next(text, at) > 0xFFFF ? 2 : 1;
  return units;
}

std::string_view Head16(std::string_view text, size_t units) {
  size_t fits = 0;
  for (size_t at = 0; at < text.size(); fits = at) {
    size_t needed = Next(text, at) > 0xFFFF ? 2 : 1;
    if (needed > units) break;
    units -= needed;
  }
  return text.substr(0, fits);
}

std::string Lower(std::string_view text) { return Mapped(text, icu::CaseMap::utf8ToLower); }
std::string Upper(std::string_view text) { return Mapped(text, icu::CaseMap::utf8ToUpper); }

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

// Flattened, so that the conversion is compiled for base 10 alone. Tables are mostly numbers.
template <class Number>
[[gnu::flatten]] bool ParseNumber(std::string_view text, Number& value) {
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
