/*
 * Answers digests with the plain C++ in Digests, so that a result is there when the call returns,
 * and has the page fill the caller's buffer with random bytes.
 */
#include "engine/base/Hash.h"

#include "engine/base/web/Digests.h"

extern "C" void WebFillRandom(uint8_t* bytes, size_t size);

std::array<uint8_t, 16> Hash::Md5(std::string_view bytes) {
  return Digests::Of<Digests::Md5>(bytes);
}

std::array<uint8_t, 32> Hash::Sha256(std::string_view bytes) {
  return Digests::Of<Digests::Sha256>(bytes);
}

std::array<uint8_t, 32> Hash::StretchPassword(std::string_view password, std::string_view salt,
                                              int rounds) {
  return Digests::Stretch(password, salt, rounds);
}

void Hash::FillRandom(std::span<uint8_t> bytes) { WebFillRandom(bytes.data(), bytes.size()); }
