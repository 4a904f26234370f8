/*
 * Builds a binary message piece by piece; each Add returns the packer, so calls chain, and their
 * order is the order of the bytes.
 */
#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

// Collects bytes, and numbers in little-endian order.
class DataPacker {
 public:
  DataPacker& Add(std::span<const uint8_t> more) {
    bytes.insert(bytes.end(), more.begin(), more.end());
    return *this;
  }
  DataPacker& Add(std::unsigned_integral auto number) {
    // Lowest byte first: a uint16_t 0x1234 appends 0x34, then 0x12.
    for (size_t i = 0; i < sizeof number; ++i) bytes.push_back(uint8_t(number >> (8 * i)));
    return *this;
  }
  const std::vector<uint8_t>& Package() const { return bytes; }

 private:
  std::vector<uint8_t> bytes;
};
