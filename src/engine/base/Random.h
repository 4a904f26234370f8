#pragma once

#include <cstdint>
#include <string>

// The only random number generator: after the same seed everything happens the same way again.
namespace Random {

void Seed(uint64_t seed);
uint32_t Next();

float Value();  // from 0 up to, but not including, 1
float Range(float least, float most);
int32_t Range(int32_t least, int32_t limit);  // `limit` is excluded

// 32 hexadecimal digits in the groups of a GUID.
std::string Guid();
// A GUID that doesn't follow the seed, for ids that must differ between installations.
std::string UniqueGuid();

}  // namespace Random
