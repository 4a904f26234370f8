#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/assets/Package.h"
#include "engine/base/Workers.h"
#include "engine/render/PixelSource.h"

// One of the two.
struct PagePixels {
  std::vector<uint8_t> bytes;
  std::shared_ptr<const PixelSource> source = {};
};

// Decodes a page beside the frames. The package must outlive that.
Outcome<PagePixels> ReadPageBeside(Workers& workers, const Package& package,
                                   const Manifest::Asset& page);
