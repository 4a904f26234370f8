/*
 * Fills the numbered placeholders of a pattern with values. `FormatValues` looks for braces,
 * `FillPlaceholder` splits index from style, and `Printer` chooses the output by the type of the
 * value, sending styled numbers through `ParseStyle` and `Print`. An empty optional on this path
 * means that the placeholder can't be filled, and its opening brace is then copied as text.
 */
#include "engine/base/Format.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <optional>

#include "engine/base/Utf8.h"

namespace {

struct NumberStyle {
  size_t whole = 0;            // digits before the point, at least
  size_t least = 0, most = 0;  // decimals
  bool percent = false;
};

// Takes a picture or a letter with a count. The picture "0.0#" means at least one digit before the
// point and one to two decimals. The letter may be of either case; its count is 2 if absent and at
// most 99, but "D" alone pads nothing.
std::optional<NumberStyle> ParseStyle(std::string_view style) {
  size_t point = std::min(style.find('.'), style.size());
  if (style.find_first_not_of("0#.") == style.npos && style.find('.', point + 1) == style.npos) {
    auto zeros = [](std::string_view part) {
      return size_t(std::count(part.begin(), part.end(), '0'));
    };
    // Without a point, `point + 1` lies past the end, where `substr` would throw.
    auto decimals = style.substr(std::min(point + 1, style.size()));
    return NumberStyle{zeros(style.substr(0, point)), zeros(decimals), decimals.size()};
  }
  // An empty style has already matched as a picture, so there is a first character here.
  auto digits = style.substr(1);
  uint32_t count = 2;
  if (!digits.empty() && (!Utf8::ParseNumber(digits, count) || count > 99)) return {};
  switch (style[0] | 0x20) {
    case 'd': return NumberStyle{.whole = digits.empty() ? 0u : count};
    case 'f': return NumberStyle{.least = count, .most = count};
    case 'p': return NumberStyle{.least = count, .most = count, .percent = true};
    default: return {};
  }
}

// Widens a float by its decimal digits, so that 0.1f becomes 0.1 and not 0.100000001490116.
double WidenByDigits(double value, bool isFloat) {
  // That makes seven significant digits for a float and 15 for a double.
  Utf8::ParseNumber(fmt::format("{:.{}e}", value, isFloat ? 6 : 14), value);
  return value;
}

std::string Digits(double value, const NumberStyle& style) {
  // The tiny extra factor makes halves round away from zero in spite of their binary form.
  value *= (style.percent ? 100 : 1) * (1 + 4e-16);
  auto digits = fmt::format("{:.{}f}", value, style.most);
  // With "0.##", 1.5 goes from "1.50" to "1.5", and 2 from "2.00" over "2." to "2". Without
  // decimals the loop doesn't run, so 10 keeps its zero.
  for (size_t n = style.most; n > style.least && digits.back() == '0'; --n) digits.pop_back();
  if (digits.back() == '.') digits.pop_back();
  return digits;
}

template <class Number>
std::string Print(Number value, const NumberStyle& style) {
  std::string digits;
  if (std::floating_point<Number>) {
    digits = Digits(WidenByDigits(double(value), std::is_same_v<Number, float>), style);
  } else if (style.percent) {
    digits = Digits(double(value), style);
  } else {
    // Integers don't pass through `double`, which can't hold each one above 2^53. Their decimals
    // can only be zeros.
    digits = std::to_string(value);
    if (style.least) digits += '.' + std::string(style.least, '0');
  }
  // The sign is set aside so that zeros go behind it: -5 with "D2" becomes "-05". It isn't put
  // back when only zeros remain: -0.001 with "f2" is "0.00".
  bool negative = digits[0] == '-';
  if (negative) digits.erase(0, 1);
  size_t whole = std::min(digits.find('.'), digits.size());
  if (whole < style.whole) digits.insert(0, style.whole - whole, '0');
  if (negative && digits.find_first_not_of("0.") != digits.npos) digits.insert(0, 1, '-');
  return digits + (style.percent ? "%" : "");
}

// Prints one value. Returns nothing when the style doesn't apply to its type.
struct Printer {
  std::string_view style;
  using Text = std::optional<std::string>;

  Text operator()(std::string_view text) const { return std::string(text); }
  Text operator()(bool value) const { return value ? "True" : "False"; }
  Text operator()(DateTime value) const {
    return Calendar::Print(value, style.empty() ? "yyyy-MM-dd HH:mm:ss" : style);
  }
  template <class Number>
  Text operator()(Number value) const {
    if constexpr (std::floating_point<Number>) {
      // Without a style a float gets as many decimals as it needs, while an integer goes on to
      // `ParseStyle`, where an empty style means no padding.
      if (style.empty()) return fmt::to_string(WidenByDigits(value, std::is_same_v<Number, float>));
    }
    auto parsed = ParseStyle(style);
    return parsed ? Text(Print(value, *parsed)) : Text();
  }
};

// `place` is what stands between the braces: "0:D2".
std::optional<std::string> FillPlaceholder(std::string_view place,
                                           std::span<const FormatValue> values) {
  size_t index = 0;
  const char* last = place.data() + place.size();
  auto [end, error] = std::from_chars(place.data(), last, index);
  if (error != std::errc() || (end != last && *end != ':')) return {};
  Printer printer{end == last ? "" : std::string_view(end + 1, last)};
  // The missing value is an integer and obeys the style: "{3:D2}" gives "00", but a date style
  // doesn't apply to it, so that placeholder stays.
  if (index >= values.size()) return printer(int64_t(0));
  return std::visit(printer, static_cast<const FormatValue::variant&>(values[index]));
}

}  // namespace

std::string FormatValues(std::string_view pattern, std::span<const FormatValue> values) {
  std::string text;
  while (!pattern.empty()) {
    size_t brace = std::min(pattern.find_first_of("{}"), pattern.size());
    text += pattern.substr(0, brace);
    pattern.remove_prefix(brace);
    if (pattern.empty()) break;

    // At least one character is consumed in each pass, so the loop ends.
    size_t used = 1;
    size_t end = pattern.find('}');
    std::optional<std::string> filled;
    if (pattern.size() > 1 && pattern[1] == pattern[0]) {
      used = 2;
    } else if (pattern[0] == '{' && end != pattern.npos) {
      filled = FillPlaceholder(pattern.substr(1, end - 1), values);
      if (filled) used = end + 1;
    }
    // Of a doubled brace one is kept. For "{x}" just the "{" is copied here, and the next pass
    // goes on with "x}".
    text += filled ? *filled : std::string(1, pattern[0]);
    pattern.remove_prefix(used);
  }
  return text;
}
