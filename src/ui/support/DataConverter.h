#pragma once

#include <bit>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

#include "foundation/utils/Base64.h"

// The exact text form of a value: its little-endian bytes in Base64. For texts, and for bool,
// int32_t, float and what consists of floats: Color, Vec2, Vec3, std::array<float, 4> and Rect.
namespace DataConverter {

static_assert(std::endian::native == std::endian::little);

template <class T>
concept Convertible = std::is_same_v<T, std::string> || std::is_trivially_copyable_v<T>;

template <Convertible T>
std::string GetString(const T& value) {
  if constexpr (std::is_same_v<T, std::string>) {
    return Base64::Encode(value);
  } else {
    return Base64::Encode({reinterpret_cast<const char*>(&value), sizeof value});
  }
}

// A text that is empty, too short or no Base64 gives the default value; a colour's is white.
template <Convertible T>
T To(std::string_view text) {
  std::string bytes = Base64::Decode(text);
  T value{};
  if constexpr (std::is_same_v<T, std::string>) {
    value = bytes;
  } else if constexpr (std::is_same_v<T, bool>) {
    value = !bytes.empty() && bytes[0] != 0;
  } else if (bytes.size() >= sizeof value) {
    std::memcpy(static_cast<void*>(&value), bytes.data(), sizeof value);
  }
  return value;
}

}  // namespace DataConverter
