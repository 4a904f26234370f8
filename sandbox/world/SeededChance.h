#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/Random.h"

namespace Sandbox {

// While it exists, `Random::` gives the numbers that belong to the key: the same in every run.
class SeededChance {
 public:
  explicit SeededChance(std::string_view key) {
    resume = Random::Next();
    resume = resume << 32 | Random::Next();
    uint64_t hash = 0xCBF29CE484222325;  // FNV-1a
    for (unsigned char letter : key) hash = (hash ^ letter) * 0x100000001B3;
    Random::Seed(hash);
  }
  SeededChance(const SeededChance&) = delete;
  ~SeededChance() { Random::Seed(resume); }

 private:
  uint64_t resume;
};

}  // namespace Sandbox
