/*
 * Masks bad words in a text and decides whether a name is free of them. Both routines first await
 * ApplyFilter, which asks the platform's callbacks again in each frame, and then go through the
 * words that ListedWords reads from the assets. Mask hands the text on from word to word, so each
 * step works on what the one before left.
 */
#include "foundation/utils/BadWords.h"

#include <algorithm>
#include <optional>

#include "engine/assets/Assets.h"
#include "engine/base/Language.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"

namespace BadWords {
namespace {

constexpr float kFilterTimeout = 2;  // seconds

std::vector<std::string> ListedWords() {
  std::string list = Assets::Read("BadWord");
  std::vector<std::string> words;
  // Blank lines have to go: with an empty word MaskWord would match without taking a character and
  // never end.
  for (auto line : Utf8::Split(list, '\n'))
    if (auto word = Utf8::Trim(line); !word.empty()) words.emplace_back(word);
  return words;
}

// Compares by character, because a letter's two cases may differ in their number of bytes.
std::string MaskWord(std::string_view text, const std::string& word) {
  std::string wanted = Language::Lower(word), masked;
  size_t length = Utf8::Length16(word);
  while (!text.empty()) {
    std::string_view head = Utf8::Head16(text, length);
    size_t taken = 0;
    if (Language::Lower(head) == wanted) {
      masked.append(length, '*');
      taken = head.size();
    } else {
      // Without a match one character moves over, while a match is skipped as a whole: "aa" turns
      // "aaa" into "**a".
      Utf8::Next(text, taken);
      masked += text.substr(0, taken);
    }
    text.remove_prefix(taken);
  }
  return masked;
}

// Returns the text as it is when the filter isn't ready in time, or doesn't answer in time.
RoutineOf<std::string> ApplyFilter(std::string text) {
  if (!Filter.isReady) co_return text;
  for (double waited = 0; !Filter.isReady(); waited += Time::RealDelta()) {
    if (waited >= kFilterTimeout) co_return text;
    co_await NextFrame();
  }
  // Shared with the callback, which may still write its answer after this routine has given up.
  auto answer = std::make_shared<std::optional<std::string>>();
  Filter.mask(text, [answer](const std::string& masked) { *answer = masked; });
  for (double waited = 0; !*answer; waited += Time::RealDelta()) {
    if (waited >= kFilterTimeout) co_return text;
    co_await NextFrame();
  }
  co_return **answer;
}

}  // namespace

Routine Mask(std::string text, OnMasked onMasked) {
  text = co_await ApplyFilter(text);
  for (auto& word : ListedWords()) text = MaskWord(text, word);
  onMasked(text);
}

Routine CheckName(std::string name, std::function<void(bool)> onChecked) {
  std::string filtered = co_await ApplyFilter(name);
  auto isInName = [&](const std::string& word) { return name.find(word) != name.npos; };
  // A filter that timed out hands the name back unchanged, so that the list alone decides.
  onChecked(filtered == name && std::ranges::none_of(ListedWords(), isInName));
}

}  // namespace BadWords
