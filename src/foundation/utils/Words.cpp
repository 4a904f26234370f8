/*
 * Checks names that players type, and takes texts apart. The checks walk through the UTF-8 text
 * one character at a time and remember only the one before. The splitting functions copy the parts
 * they return, so the results don't depend on the text passed in.
 */
#include "foundation/utils/Words.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Language.h"
#include "engine/base/Utf8.h"

namespace {

// From Hebrew to Khmer, vowels and tones are marks, and joiners shape the letters beside them.
bool HasVowelMarks(char32_t character) { return character >= 0x0590 && character < 0x1800; }

bool IsJoiner(char32_t character) { return character == 0x200C || character == 0x200D; }

bool IsWordCharacter(char32_t character) {
  if (character > 0xFFFF) return false;  // the fonts have only some of these
  using Language::Category;
  Category category = Language::CategoryOf(character);
  // An accent as a separate mark, such as U+0301 after a Latin letter, is refused, since it is
  // outside the range.
  if (category == Category::Mark) return HasVowelMarks(character);
  return category != Category::Sign && category != Category::Other;
}

}  // namespace

bool Utils::CheckCharacters(std::string_view text) {
  // Starting as if after a space refuses a space at the front. The return below refuses one at the
  // end, and also the empty text.
  char32_t last = ' ';
  for (size_t at = 0; at < text.size();) {
    char32_t next = Utf8::Next(text, at);
    // The joiner is skipped without becoming the last character, so the next one is still compared
    // with the letter before it.
    if (IsJoiner(next) && HasVowelMarks(last)) continue;
    if (next == ' ' ? last == ' ' : !IsWordCharacter(next)) return false;
    last = next;
  }
  return last != ' ';
}

bool Utils::CheckIfContainsContinuousNumbers(std::string_view text) {
  bool digit = false;
  for (size_t at = 0; at < text.size();) {
    bool isDigit = Language::CategoryOf(Utf8::Next(text, at)) == Language::Category::Digit;
    bool wasDigit = std::exchange(digit, isDigit);
    if (wasDigit && digit) return true;
  }
  return false;
}

std::string Utils::SpaceDelete(std::string_view text) {
  std::string rest(text);
  std::erase(rest, ' ');
  return rest;
}

std::string Utils::InsertNewLine(std::string_view text) {
  size_t length = Utf8::Length16(text);
  if (length != 4 && length != 5) return std::string(text);
  // The first line gets the odd character: 5 units break into 3 and 2, 4 into 2 and 2.
  std::string_view first = Utf8::Head16(text, (length + 1) / 2);
  return std::string(first) + '\n' + std::string(text.substr(first.size()));
}

Map<std::string, std::string> Utils::SplitStringIntoDict(char separator,
                                                         const List<std::string>& texts) {
  Map<std::string, std::string> pairs = kEmpty;
  for (const std::string& text : texts) {
    // Only the first two parts count: "10001:5:7" also gives 5.
    auto parts = Utf8::Split(text, separator);
    if (parts.size() < 2 || pairs.contains(std::string(parts[0])))
      throw std::invalid_argument("no pair, or one more with its key: " + text);
    pairs[std::string(parts[0])] = parts[1];
  }
  return pairs;
}

List<std::string> Utils::SplitStringIntoList(char separator, std::string_view text) {
  // Without this, splitting could yield a list with one empty text.
  if (text.empty()) return nullptr;
  auto parts = Utf8::Split(text, separator);
  return List<std::string>({parts.begin(), parts.end()});
}

int32_t Utils::CompareVersion(std::string_view a, std::string_view b) {
  auto first = Utf8::Split(a, '.'), second = Utf8::Split(b, '.');
  size_t count = std::max(first.size(), second.size());
  // Missing parts count as 0, so 1.2 and 1.2.0 are the same.
  first.resize(count, "0");
  second.resize(count, "0");
  for (size_t i = 0; i < count; ++i) {
    int32_t left = 0, right = 0;
    if (!Utf8::ParseNumber(first[i], left) || !Utf8::ParseNumber(second[i], right))
      throw std::invalid_argument("no versions: " + std::string(a) + ", " + std::string(b));
    // The first difference decides. Parts are compared as numbers, so 10 is above 9, which it
    // wouldn't be as text.
    if (left != right) return left > right ? 1 : -1;
  }
  return 0;
}
