#pragma once

#include <bit>
#include <cstdint>
#include <vector>

// Finds the record of an id. Most look-ups wait for memory, so this holds nothing but pointers: the
// id is read where it stands, beside what the caller is after.
template <class Pointer>
class IdIndex {
 public:
  void Reserve(size_t count) { slots.assign(std::bit_ceil(count * 3 / 2 + 1), {}); }
  // False when there is one of the same id. No more than were reserved.
  bool Add(const Pointer& record) {
    Pointer& slot = slots[Seek(record->Id)];
    if (slot) return false;
    slot = record;
    return true;
  }
  // Or none.
  const Pointer& Find(int32_t id) const {
    static const Pointer none;
    return slots.empty() ? none : slots[Seek(id)];
  }
  void Clear() { slots = std::vector<Pointer>(); }  // `= {}` would keep the memory

 private:
  size_t Seek(int32_t id) const {
    size_t mask = slots.size() - 1, at = size_t(uint32_t(id) * 2654435769u >> 8) & mask;
    while (slots[at] && slots[at]->Id != id) at = (at + 1) & mask;
    return at;
  }
  std::vector<Pointer> slots;
};
