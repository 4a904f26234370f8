#pragma once

#include <string>

#include "engine/base/Texts.h"

// Some tables hold English words, such as a monster's name, in place of a key. The text table
// "TableTexts" translates them; words that it lacks are shown as they stand.
inline std::string TranslateCell(const std::string& english) {
  return Texts::Find("TableTexts", english).value_or(english);
}
