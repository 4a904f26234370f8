/*
 * Computes digests, stretched passwords and random bytes with OpenSSL. A digest or random bytes
 * that can't be made raise an exception, so the caller never goes on with an unfilled buffer from
 * them.
 */
#include "engine/base/Hash.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <stdexcept>

namespace {

// `Size` must be the digest length of `kind`, 16 bytes for MD5 and 32 for SHA-256: OpenSSL writes
// that many without knowing the array's size.
template <size_t Size>
std::array<uint8_t, Size> Digest(std::string_view bytes, const EVP_MD* kind) {
  std::array<uint8_t, Size> digest;
  if (EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, kind, nullptr) != 1)
    throw std::runtime_error("no digest");
  return digest;
}

}  // namespace

std::array<uint8_t, 16> Hash::Md5(std::string_view bytes) { return Digest<16>(bytes, EVP_md5()); }

std::array<uint8_t, 32> Hash::Sha256(std::string_view bytes) {
  return Digest<32>(bytes, EVP_sha256());
}

// The same password gives the same result only with the same salt and rounds, so both must be kept
// for a later comparison.
std::array<uint8_t, 32> Hash::StretchPassword(std::string_view password, std::string_view salt,
                                              int rounds) {
  std::array<uint8_t, 32> digest;
  PKCS5_PBKDF2_HMAC(password.data(), int(password.size()),
                    reinterpret_cast<const uint8_t*>(salt.data()), int(salt.size()), rounds,
                    EVP_sha256(), int(digest.size()), digest.data());
  return digest;
}

void Hash::FillRandom(std::span<uint8_t> bytes) {
  if (RAND_bytes(bytes.data(), int(bytes.size())) != 1) throw std::runtime_error("no random bytes");
}
