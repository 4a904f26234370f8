#include "engine/assets/PageReader.h"

Outcome<PagePixels> ReadPageBeside(Workers& workers, const Package& package,
                                   const Manifest::Asset& page) {
  return workers.Run([&package, &page] { return PagePixels{package.ReadPage(page)}; });
}
