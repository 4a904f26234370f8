#pragma once

#include <string>
#include <string_view>
#include <vector>

// Helpers for strings, which are UTF-8 everywhere.
namespace Utf8 {

// Returns the character at `at` and advances `at` past it. Invalid bytes read as U+FFFD.
char32_t Next(std::string_view text, size_t& at);
void Append(std::string& text, char32_t character);

// Lengths that the game limits or compares are counted in UTF-16 units.
size_t Length16(std::string_view text);
// As many whole characters as fit into so many units.
std::string_view Head16(std::string_view text, size_t units);

// Without the white space at both ends.
std::string_view Trim(std::string_view text);

// The pieces between separators, empty ones too; an empty text has none.
std::vector<std::string_view> Split(std::string_view text, char separator);

// False unless the whole text is one number, whatever the locale: "." is the decimal point. Space
// around it and a sign are allowed, and so are 3.0 and 1e3 for whole numbers. For 32-bit and 64-bit
// integers, float and double.
template <class Number>
bool ParseNumber(std::string_view text, Number& value);

}  // namespace Utf8
