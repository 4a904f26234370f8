#pragma once

#include <string>
#include <string_view>

namespace Base64 {

std::string Encode(std::string_view text);
std::string Decode(std::string_view text);  // empty when it isn't Base64

// Replaces bytes that aren't UTF-8 with U+FFFD.
std::string ToUTF8string(std::string_view text);

// 32 hexadecimal digits.
std::string GetMd5Str(std::string_view text);

}  // namespace Base64
