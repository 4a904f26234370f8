#pragma once

#include <cstddef>

// Advice to the system about memory, which a system may ignore.

// Asks the system to back the memory with huge pages, where it fills any. That spares a large
// buffer most of its page faults, which take longer than filling it.
void AdviseHugePages(void* data, size_t size);
// Gives memory of more than so many bytes back as soon as it is freed.
void LimitFreeMemory(size_t largestKept, size_t mostKept);
// Gives back all that is free. Takes milliseconds.
void ReturnFreeMemory();

// Returns an empty string or vector of bytes with room for `size` of them.
template <class Bytes>
Bytes ReserveBytes(size_t size) {
  Bytes bytes;
  bytes.reserve(size);
  AdviseHugePages(bytes.data(), size);
  return bytes;
}
