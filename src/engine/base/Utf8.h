#pragma once

#include <string>
#include <string_view>
#include <vector>

// What texts need beyond std::string. They are UTF-8 everywhere.
namespace Utf8 {

// Without the white space at both ends.
std::string_view Trim(std::string_view text);

// The pieces between separators, empty ones too; an empty text has none.
std::vector<std::string_view> Split(std::string_view text, char separator);

// False unless the whole text is one number, which is written the same everywhere: "." is the
// decimal point. Space around it and a sign are allowed, and so are 3.0 and 1e3 for whole numbers.
// For 32-bit and 64-bit integers, float and double.
template <class Number>
bool ParseNumber(std::string_view text, Number& value);

}  // namespace Utf8
