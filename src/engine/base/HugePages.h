#pragma once

#include <cstddef>

// Asks the system to back the memory with huge pages, where it fills any. That spares a large
// buffer most of its page faults, which take longer than filling it.
void AdviseHugePages(void* data, size_t size);

// Returns an empty string or vector of bytes with room for `size` of them.
template <class Bytes>
Bytes ReserveBytes(size_t size) {
  Bytes bytes;
  bytes.reserve(size);
  AdviseHugePages(bytes.data(), size);
  return bytes;
}
