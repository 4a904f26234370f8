#pragma once

#include <string>
#include <string_view>

// With a checksum: damaged data is noticed instead of read.
std::string Compress(std::string_view plain);

// `Bytes` is a string or a vector of bytes. False when the data is damaged, or would unpack to more
// than `limit` bytes.
template <class Bytes>
bool Decompress(std::string_view packed, Bytes& plain, size_t limit);
