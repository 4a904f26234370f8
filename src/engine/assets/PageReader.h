#pragma once

#include <cstdint>
#include <vector>

#include "engine/assets/Package.h"
#include "engine/base/Workers.h"

// Decodes a page beside the frames. The package must outlive that.
Outcome<std::vector<uint8_t>> ReadPageBeside(Workers& workers, const Package& package,
                                             const Manifest::Asset& page);
