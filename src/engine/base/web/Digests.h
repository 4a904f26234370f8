/*
 * Computes MD5, SHA-256 and a stretched password key at once, on the caller's thread. Blocks
 * collects bytes and calls Mix of the derived class whenever 64 are there; Mix folds them into
 * that class's state, and End pads the rest and writes the state out as bytes. End changes the
 * state, so an object gives one digest and is then spent. Stretch relies on copying objects that
 * have taken in only part of their input.
 */
#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <string_view>

// Digests in plain C++, because the browser's own answer only after the frame.
namespace Digests {

// Cuts bytes into blocks of 64 and closes the last one with their count, as MD5 and SHA-256 do.
template <class Kind>
class Blocks {
 public:
  void Add(std::string_view bytes) {
    for (char each : bytes) AddByte(uint8_t(each));
  }

 protected:
  void Finish(std::endian order) {
    // Taken before the padding, because AddByte counts the padding in size too.
    uint64_t bits = size * 8;
    // After 3 bytes, the 0x80 makes 4, 52 zeros lead to 56 and the count fills the block. After 60
    // bytes the count no longer fits, so the zeros run on to 120 and a second block is mixed.
    AddByte(0x80);
    while (size % 64 != 56) AddByte(0);
    for (int i = 0; i < 8; ++i)
      AddByte(uint8_t(bits >> (order == std::endian::little ? i * 8 : 56 - i * 8)));
  }
  uint8_t block[64];

 private:
  void AddByte(uint8_t byte) {
    block[size++ % 64] = byte;
    // Kind must have a public Mix, since this base class calls it directly, without a virtual
    // call. It runs only when all 64 bytes are fresh, so block needs no initial value.
    if (size % 64 == 0) static_cast<Kind*>(this)->Mix();
  }
  uint64_t size = 0;
};

class Sha256 : public Blocks<Sha256> {
 public:
  std::array<uint8_t, 32> End() {
    Finish(std::endian::big);
    std::array<uint8_t, 32> digest;
    for (size_t i = 0; i < digest.size(); ++i)
      digest[i] = uint8_t(state[i / 4] >> (24 - i % 4 * 8));
    return digest;
  }
  void Mix() {
    static constexpr uint32_t kRounds[64] = {
        0x428a2f98, 0x71374491, 0xb5c0fbcf, 0xe9b5dba5, 0x3956c25b, 0x59f111f1, 0x923f82a4,
        0xab1c5ed5, 0xd807aa98, 0x12835b01, 0x243185be, 0x550c7dc3, 0x72be5d74, 0x80deb1fe,
        0x9bdc06a7, 0xc19bf174, 0xe49b69c1, 0xefbe4786, 0x0fc19dc6, 0x240ca1cc, 0x2de92c6f,
        0x4a7484aa, 0x5cb0a9dc, 0x76f988da, 0x983e5152, 0xa831c66d, 0xb00327c8, 0xbf597fc7,
        0xc6e00bf3, 0xd5a79147, 0x06ca6351, 0x14292967, 0x27b70a85, 0x2e1b2138, 0x4d2c6dfc,
        0x53380d13, 0x650a7354, 0x766a0abb, 0x81c2c92e, 0x92722c85, 0xa2bfe8a1, 0xa81a664b,
        0xc24b8b70, 0xc76c51a3, 0xd192e819, 0xd6990624, 0xf40e3585, 0x106aa070, 0x19a4c116,
        0x1e376c08, 0x2748774c, 0x34b0bcb5, 0x391c0cb3, 0x4ed8aa4a, 0x5b9cca4f, 0x682e6ff3,
        0x748f82ee, 0x78a5636f, 0x84c87814, 0x8cc70208, 0x90befffa, 0xa4506ceb, 0xbef9a3f7,
        0xc67178f2};
    uint32_t words[64];
    for (int i = 0; i < 16; ++i)
      words[i] = uint32_t(block[i * 4]) << 24 | uint32_t(block[i * 4 + 1]) << 16 |
                 uint32_t(block[i * 4 + 2]) << 8 | block[i * 4 + 3];
    // Each further word is made from those 16, 15, 7 and 2 places before it, so they must be
    // filled in rising order.
    for (int i = 16; i < 64; ++i) {
      uint32_t a = words[i - 15], b = words[i - 2];
      words[i] = words[i - 16] + words[i - 7] + (std::rotr(a, 7) ^ std::rotr(a, 18) ^ a >> 3) +
                 (std::rotr(b, 17) ^ std::rotr(b, 19) ^ b >> 10);
    }
    // These are copies; state keeps its old values until the sums at the end.
    auto [a, b, c, d, e, f, g, h] = state;
    for (int i = 0; i < 64; ++i) {
      uint32_t first = h + (std::rotr(e, 6) ^ std::rotr(e, 11) ^ std::rotr(e, 25)) +
                       ((e & f) ^ (~e & g)) + kRounds[i] + words[i];
      uint32_t second =
          (std::rotr(a, 2) ^ std::rotr(a, 13) ^ std::rotr(a, 22)) + ((a & b) ^ (a & c) ^ (b & c));
      // The order matters: each variable is passed on before it is overwritten, so e is made from
      // the old d, and a is set last.
      h = g, g = f, f = e, e = d + first, d = c, c = b, b = a, a = first + second;
    }
    const uint32_t mixed[] = {a, b, c, d, e, f, g, h};
    for (int i = 0; i < 8; ++i) state[i] += mixed[i];
  }

 private:
  std::array<uint32_t, 8> state = {0x6a09e667, 0xbb67ae85, 0x3c6ef372, 0xa54ff53a,
                                   0x510e527f, 0x9b05688c, 0x1f83d9ab, 0x5be0cd19};
};

class Md5 : public Blocks<Md5> {
 public:
  std::array<uint8_t, 16> End() {
    Finish(std::endian::little);
    std::array<uint8_t, 16> digest;
    // The lowest byte of each word goes first, the reverse of Sha256: a word 0x67452301 gives 01
    // 23 45 67.
    for (size_t i = 0; i < digest.size(); ++i) digest[i] = uint8_t(state[i / 4] >> i % 4 * 8);
    return digest;
  }
  void Mix() {
    static constexpr int kTurns[4][4] = {
        {7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
    // The whole part of 2^32 times the sine of each round's number.
    static constexpr uint32_t kRounds[64] = {
        0xd76aa478, 0xe8c7b756, 0x242070db, 0xc1bdceee, 0xf57c0faf, 0x4787c62a, 0xa8304613,
        0xfd469501, 0x698098d8, 0x8b44f7af, 0xffff5bb1, 0x895cd7be, 0x6b901122, 0xfd987193,
        0xa679438e, 0x49b40821, 0xf61e2562, 0xc040b340, 0x265e5a51, 0xe9b6c7aa, 0xd62f105d,
        0x02441453, 0xd8a1e681, 0xe7d3fbc8, 0x21e1cde6, 0xc33707d6, 0xf4d50d87, 0x455a14ed,
        0xa9e3e905, 0xfcefa3f8, 0x676f02d9, 0x8d2a4c8a, 0xfffa3942, 0x8771f681, 0x6d9d6122,
        0xfde5380c, 0xa4beea44, 0x4bdecfa9, 0xf6bb4b60, 0xbebfbc70, 0x289b7ec6, 0xeaa127fa,
        0xd4ef3085, 0x04881d05, 0xd9d4d039, 0xe6db99e5, 0x1fa27cf8, 0xc4ac5665, 0xf4292244,
        0x432aff97, 0xab9423a7, 0xfc93a039, 0x655b59c3, 0x8f0ccc92, 0xffeff47d, 0x85845dd1,
        0x6fa87e4f, 0xfe2ce6e0, 0xa3014314, 0x4e0811a1, 0xf7537e82, 0xbd3af235, 0x2ad7d2bb,
        0xeb86d391};
    auto [a, b, c, d] = state;
    for (int i = 0; i < 64; ++i) {
      uint32_t mixed;
      int from;  // the word that this round adds
      switch (i / 16) {
        case 0: mixed = (b & c) | (~b & d), from = i; break;
        // Each group of 16 rounds uses all 16 words in an order of its own: rounds 16, 17 and 18
        // take the words 1, 6 and 11.
        case 1: mixed = (d & b) | (~d & c), from = (5 * i + 1) % 16; break;
        case 2: mixed = b ^ c ^ d, from = (3 * i + 5) % 16; break;
        default: mixed = c ^ (b | ~d), from = 7 * i % 16;
      }
      uint32_t word = uint32_t(block[from * 4]) | uint32_t(block[from * 4 + 1]) << 8 |
                      uint32_t(block[from * 4 + 2]) << 16 | uint32_t(block[from * 4 + 3]) << 24;
      uint32_t turned = std::rotl(a + mixed + kRounds[i] + word, kTurns[i / 16][i % 4]);
      a = d, d = c, c = b, b += turned;
    }
    const uint32_t mixed[] = {a, b, c, d};
    for (int i = 0; i < 4; ++i) state[i] += mixed[i];
  }

 private:
  std::array<uint32_t, 4> state = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
};

template <class Kind>
auto Of(std::string_view bytes) {
  Kind digest;
  digest.Add(bytes);
  return digest.End();
}

// PBKDF2 with HMAC-SHA-256.
inline std::array<uint8_t, 32> Stretch(std::string_view password, std::string_view salt,
                                       int rounds) {
  auto text = [](auto& bytes) {
    return std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  };
  // HMAC wants a key of one whole block: a shorter password is filled up with zeros, a longer one
  // is replaced by its digest.
  std::array<uint8_t, 64> key{};
  if (password.size() > key.size()) {
    auto shorter = Of<Sha256>(password);
    std::copy(shorter.begin(), shorter.end(), key.begin());
  } else {
    std::copy(password.begin(), password.end(), key.begin());
  }
  Sha256 inner, outer;  // the key is mixed into both only once
  for (uint8_t& each : key) each ^= 0x36;
  inner.Add(text(key));
  // Takes the 0x36 off again and puts the 0x5c on in one step.
  for (uint8_t& each : key) each ^= 0x36 ^ 0x5c;
  outer.Add(text(key));
  auto sign = [&](std::initializer_list<std::string_view> parts) {
    // Copies, so that inner and outer keep nothing but the key block and each call starts from
    // there.
    Sha256 in = inner, out = outer;
    for (auto part : parts) in.Add(part);
    auto digest = in.End();
    out.Add(text(digest));
    return out.End();
  };
  // The four bytes are the number of the output block, 1, with the highest byte first. Only this
  // one block of 32 bytes is made.
  auto last = sign({salt, {"\0\0\0\1", 4}}), all = last;
  // The signature above is the first round, so 3 rounds sign three times, and 1 or less leaves
  // just the first.
  for (int i = 1; i < rounds; ++i) {
    last = sign({text(last)});
    for (size_t k = 0; k < all.size(); ++k) all[k] ^= last[k];
  }
  return all;
}

}  // namespace Digests
