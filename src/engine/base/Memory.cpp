/*
 * Passes hints about memory use to Linux and to glibc's allocator.
 */
#include "engine/base/Memory.h"

#include <malloc.h>
#include <sys/mman.h>

#include <memory>

void AdviseHugePages(void* data, size_t size) {
  constexpr size_t kHugePage = 2 << 20;
  // Moves data up to a 2 MiB boundary, takes the skipped bytes off size, and fails unless a whole
  // page still fits.
  if (std::align(kHugePage, kHugePage, data, size))
    madvise(data, size / kHugePage * kHugePage, MADV_HUGEPAGE);
}

void LimitFreeMemory(size_t largestKept, size_t mostKept) {
  mallopt(M_MMAP_THRESHOLD, int(largestKept));
  mallopt(M_TRIM_THRESHOLD, int(mostKept));
}

void ReturnFreeMemory() { malloc_trim(0); }
