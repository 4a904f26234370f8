#include "engine/assets/PageReader.h"

Outcome<std::vector<uint8_t>> ReadPageBeside(Workers& workers, const Package& package,
                                             const Manifest::Asset& page) {
  return workers.Run([&package, &page] { return package.ReadPage(page); });
}
