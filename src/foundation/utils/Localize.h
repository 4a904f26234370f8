#pragma once

#include <string>
#include <string_view>

#include "engine/base/Format.h"
#include "engine/base/Texts.h"

// The text of a key in the player's language, with its places filled:
// Localize("Common/day_index", 3) is "Day 3".
template <class... Values>
std::string Localize(std::string_view key, const Values&... values) {
  size_t slash = key.find('/');
  std::string text =
      Texts::Get(std::string(key.substr(0, slash)), std::string(key.substr(slash + 1)));
  if constexpr (sizeof...(Values) > 0) return Format(text, values...);
  return text;
}
