#include "engine/base/Memory.h"

// A page's memory only grows.
void AdviseHugePages(void*, size_t) {}
void LimitFreeMemory(size_t, size_t) {}
void ReturnFreeMemory() {}
