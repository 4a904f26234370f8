#include "foundation/utils/TimeAndNonceUtils.h"

#include <fmt/core.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <stdexcept>

namespace TimeAndNonceUtils {

constexpr int64_t kYear2000 = 946'684'800;

double ConvertToUnixTime(DateTime time) { return double(time.seconds - kYear2000); }

DateTime ConvertFromUnixTime(double seconds) { return {int64_t(seconds) + kYear2000}; }

std::u16string XOROperator(std::u16string input, std::u16string_view key) {
  for (size_t i = 0; i < input.size() && !key.empty(); ++i) input[i] ^= key[i % key.size()];
  return input;
}

std::string GenerateSHA256NonceFromRawNonce(std::string_view raw) {
  uint8_t digest[SHA256_DIGEST_LENGTH];
  SHA256(reinterpret_cast<const uint8_t*>(raw.data()), raw.size(), digest);
  std::string digits;
  for (uint8_t byte : digest) digits += fmt::format("{:02x}", byte);
  return digits;
}

std::string GenerateRandomString(int32_t length) {
  constexpr std::string_view kAlphabet =
      "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";
  if (length < 1) throw std::invalid_argument("Expected nonce to have positive length");
  std::string nonce;
  while (nonce.size() < size_t(length)) {
    uint8_t bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("no random bytes");
    for (uint8_t byte : bytes)
      if (byte < kAlphabet.size()) nonce += kAlphabet[byte];
  }
  nonce.resize(length);
  return nonce;
}

}  // namespace TimeAndNonceUtils
