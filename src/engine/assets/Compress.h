#pragma once

#include <string>
#include <string_view>

// With a checksum: damaged data is noticed instead of read.
std::string Compress(std::string_view plain, int level = 19);
bool Decompress(std::string_view packed, std::string& plain);
