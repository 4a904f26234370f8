/*
 * Advises the kernel about the whole 2 MiB pages inside a buffer.
 */
#include "engine/base/HugePages.h"

#include <sys/mman.h>

#include <memory>

void AdviseHugePages(void* data, size_t size) {
  constexpr size_t kHugePage = 2 << 20;
  // `std::align` moves `data` up to a page boundary and takes the skipped bytes off `size`, or
  // returns null if no whole page fits.
  if (std::align(kHugePage, kHugePage, data, size))
    madvise(data, size / kHugePage * kHugePage, MADV_HUGEPAGE);
}
