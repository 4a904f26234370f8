/*
 * Turns bytes into Base64 text and back, and adds two helpers for MD5 digests and for repairing
 * UTF-8.
 */
#include "foundation/utils/Base64.h"

#include "engine/base/Hash.h"
#include "engine/base/Utf8.h"

namespace {
constexpr std::string_view kDigits =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
}

std::string Base64::Encode(std::string_view text) {
  std::string encoded;
  for (size_t at = 0; at < text.size(); at += 3) {
    auto group = text.substr(at, 3);
    uint32_t bits = 0;
    for (size_t i = 0; i < 3; ++i) bits = bits << 8 | (i < group.size() ? uint8_t(group[i]) : 0);
    // A group of n bytes fills n + 1 digits, and "=" fills the rest: "A" is 010000 010000, which
    // gives "QQ==".
    for (size_t i = 0; i < 4; ++i)
      encoded += i > group.size() ? '=' : kDigits[bits >> (18 - 6 * i) & 63];
  }
  return encoded;
}

std::string Base64::Decode(std::string_view text) {
  // Padding is required, so a text whose length isn't a multiple of four is refused.
  if (text.size() % 4) return "";
  for (int i = 0; i < 2 && text.ends_with('='); ++i) text.remove_suffix(1);
  std::string decoded;
  uint32_t bits = 0;
  int count = 0;  // of the bits that wait for more
  for (char each : text) {
    size_t digit = kDigits.find(each);
    if (digit == kDigits.npos) return "";
    bits = bits << 6 | uint32_t(digit);
    count += 6;
    if (count < 8) continue;
    count -= 8;
    // The cast keeps the lowest eight bits, so digits already used may stay in `bits`. For "QQ=="
    // 12 bits arrive, 8 become "A" and the last 4 are dropped.
    decoded += char(bits >> count);
  }
  return decoded;
}

std::string Base64::GetMd5Str(std::string_view text) { return Hash::ToHex(Hash::Md5(text)); }

std::string Base64::ToUTF8string(std::string_view text) {
  std::string repaired;
  for (size_t at = 0; at < text.size();) Utf8::Append(repaired, Utf8::Next(text, at));
  return repaired;
}
