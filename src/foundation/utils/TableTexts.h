#pragma once

#include <string>

#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "foundation/ConfigManager.h"

// Some tables hold English words, such as a monster's name, in place of a key. The text table
// "TableTexts" translates them; words that it lacks are shown as they stand.
inline std::string TranslateCell(const std::string& english) {
  return Texts::Find("TableTexts", english).value_or(english);
}

// An item's texts in the player's language; empty for an item that the table lacks.
std::string ItemNameOf(int32_t itemId);
std::string ItemDescriptionOf(int32_t itemId);

// Returns the chapter and number of a level of the campaign or the tower: "3-7".
template <class Level>
std::string LevelNumberOf(const Level& level) {
  return Format("{0}-{1}", level.Chapter, level.LevelNum);
}

// The same by the level's id; empty for a level that the table lacks.
template <class Level>
std::string LevelNumberOfId(int32_t id) {
  auto& level = ConfigManager::Instance().Get<Level>(id);
  return level ? LevelNumberOf(*level) : "";
}
