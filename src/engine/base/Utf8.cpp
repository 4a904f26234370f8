/*
 * Decodes and encodes UTF-8, measures and cuts text in UTF-16 units, and trims, splits and parses
 * strings. Next is the decoder that both UTF-16 functions step through, so they count malformed
 * bytes alike. Functions that return views point into the caller's text, which must outlive them.
 */
#include "engine/base/Utf8.h"

#include <charconv>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>

#include "engine/base/Real.h"

namespace Utf8 {

// Needs at < text.size(). It moves on by at least one byte, so loops end even on malformed input.
// A byte that doesn't fit the sequence isn't consumed, and the next call starts with it.
char32_t Next(std::string_view text, size_t& at) {
  constexpr char32_t kInvalid = 0xFFFD;
  auto first = uint8_t(text[at++]);
  if (first < 0x80) return first;
  // Rules out stray continuation bytes, 0xC0 and 0xC1, which could only start overlong forms, and
  // leads for values above U+10FFFF.
  if (first < 0xC2 || first > 0xF4) return kInvalid;
  int rest = first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
  // The second byte would be outside these for surrogates, and for what is too long or too high.
  uint8_t least = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
  uint8_t most = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
  char32_t character = first & (0x3F >> rest);
  // The narrower bounds apply to the second byte alone, so they widen after one step.
  for (; rest > 0; --rest, least = 0x80, most = 0xBF) {
    if (at == text.size() || uint8_t(text[at]) < least || uint8_t(text[at]) > most) return kInvalid;
    character = character << 6 | (text[at++] & 0x3F);
  }
  return character;
}

void Append(std::string& text, char32_t character) {
  if (character < 0x80) {
    text += char(character);
    return;
  }
  int rest = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
  // The shift leaves the length marker in the low byte: 0xC0, 0xE0 or 0xF0. U+00E9 has rest 1 and
  // gives 0xC3, then 0xA9.
  text += char(0xFF00 >> (rest + 1) | character >> rest * 6);
  while (rest-- > 0) text += char(0x80 | (character >> rest * 6 & 0x3F));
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
    // A character that needs two units is kept whole or left out: "a" and an emoji cut to 2 units
    // leave "a".
    if (needed > units) break;
    units -= needed;
  }
  return text.substr(0, fits);
}

std::string_view Trim(std::string_view text) {
  auto isSpace = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
  while (!text.empty() && isSpace(text.front())) text.remove_prefix(1);
  while (!text.empty() && isSpace(text.back())) text.remove_suffix(1);
  return text;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  if (text.empty()) return pieces;
  // Empty pieces count: "a,,b" gives three and "a," gives two, while an empty text gives none.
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
  Number parsed = 0;
  const char* last = text.data() + text.size();
  auto [end, error] = ReadNumber(text.data(), last, parsed);
  bool read = error == std::errc() && end == last;
  if constexpr (std::integral<Number>) {
    if (!read) {
      constexpr double kLowest = double(std::numeric_limits<Number>::min());
      // Half the maximum plus one is a power of two, hence exact as a double. The 64-bit maximum
      // itself would round up, and a <= test would let through a value that overflows the cast.
      constexpr double kBeyond = double(std::numeric_limits<Number>::max() / 2 + 1) * 2;
      double number;
      // Whole values in a fractional notation pass here: 3.0 equals its truncation, 3.5 doesn't.
      read = ParseNumber(text, number) && number >= kLowest && number < kBeyond &&
             number == std::trunc(number);
      if (read) parsed = Number(number);
    }
  } else {
    read = read && std::isfinite(parsed);
  }
  // On failure the caller's value stays as it was, so it can hold a default.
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
