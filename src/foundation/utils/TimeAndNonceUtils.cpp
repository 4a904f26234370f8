/*
 * Converts dates to seconds since 2000 and back, combines texts with a repeating key, and makes
 * random nonces and their SHA-256 hashes.
 */
#include "foundation/utils/TimeAndNonceUtils.h"

#include <stdexcept>

#include "engine/base/Hash.h"

namespace TimeAndNonceUtils {

constexpr int64_t kYear2000 = 946'684'800;

double ConvertToUnixTime(DateTime time) { return double(time.seconds - kYear2000); }

DateTime ConvertFromUnixTime(double seconds) { return {int64_t(seconds) + kYear2000}; }

std::u16string XOROperator(std::u16string input, std::u16string_view key) {
  for (size_t i = 0; i < input.size() && !key.empty(); ++i) input[i] ^= key[i % key.size()];
  return input;
}

std::string GenerateSHA256NonceFromRawNonce(std::string_view raw) {
  return Hash::ToHex(Hash::Sha256(raw));
}

std::string GenerateRandomString(int32_t length) {
  constexpr std::string_view kAlphabet =
      "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";
  if (length < 1) throw std::invalid_argument("Expected nonce to have positive length");
  std::string nonce;
  while (nonce.size() < size_t(length)) {
    uint8_t bytes[16];
    Hash::FillRandom(bytes);
    // Only bytes below the alphabet's size give a character. These are 64 of 256 values, so a
    // block of 16 adds about 4.
    for (uint8_t byte : bytes)
      if (byte < kAlphabet.size()) nonce += kAlphabet[byte];
  }
  // The last block may have added more than was asked for.
  nonce.resize(length);
  return nonce;
}

}  // namespace TimeAndNonceUtils
