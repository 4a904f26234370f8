#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// Digests for passwords, tokens and checksums, and the random bytes that go with them.
namespace Hash {

std::array<uint8_t, 16> Md5(std::string_view bytes);
std::array<uint8_t, 32> Sha256(std::string_view bytes);
// Makes each guess at a password cost so many rounds (PBKDF2 with HMAC-SHA-256).
std::array<uint8_t, 32> StretchPassword(std::string_view password, std::string_view salt,
                                        int rounds);
// From the system's cryptographic generator.
void FillRandom(std::span<uint8_t> bytes);

// Two lowercase digits for each byte.
inline std::string ToHex(std::span<const uint8_t> bytes) {
  std::string digits;
  for (uint8_t byte : bytes)
    for (int shift : {4, 0}) digits += "0123456789abcdef"[byte >> shift & 15];
  return digits;
}

}  // namespace Hash
