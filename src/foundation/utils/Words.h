#pragma once

#include <string>
#include <string_view>

#include "engine/base/Shared.h"

// Checks what players type, and splits the texts of table cells.
namespace Utils {

constexpr size_t kLongestName = 12;  // of a player, in UTF-16 units

// Returns whether the text is a valid name: words of letters and digits, one space apart.
bool CheckCharacters(std::string_view text);
// Returns whether two digits stand in a row, as in a phone number.
bool CheckIfContainsContinuousNumbers(std::string_view text);

std::string SpaceDelete(std::string_view text);
// Breaks texts of four or five characters in two.
std::string InsertNewLine(std::string_view text);

// "10001:5" becomes 5 at 10001. Throws std::invalid_argument when a text has no separator or a key
// comes twice.
Map<std::string, std::string> SplitStringIntoDict(char separator, const List<std::string>& texts);
// None for an empty text.
List<std::string> SplitStringIntoList(char separator, std::string_view text);

// 1, -1 or 0 as a is newer, older or the same: 1.10 is newer than 1.9. Throws
// std::invalid_argument when one is no version.
int32_t CompareVersion(std::string_view a, std::string_view b);

}  // namespace Utils
