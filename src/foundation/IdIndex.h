#pragma once

#include <bit>
#include <cstdint>
#include <vector>

// A hash table of records by id. It stores only pointers and reads the id from the record, which
// the caller is about to read anyway. That saves a cache miss.
template <class Pointer>
class IdIndex {
 public:
  void Reserve(size_t count) { slots.assign(std::bit_ceil(count * 3 / 2 + 1), {}); }
  // Returns false when the id is taken. Add no more records than were reserved.
  bool Add(const Pointer& record) {
    Pointer& slot = slots[FindSlot(record->Id)];
    if (slot) return false;
    slot = record;
    return true;
  }
  // Returns an empty pointer for an unknown id.
  const Pointer& Find(int32_t id) const {
    static const Pointer none;
    return slots.empty() ? none : slots[FindSlot(id)];
  }
  void Clear() { slots = std::vector<Pointer>(); }  // `= {}` would keep the memory

 private:
  size_t FindSlot(int32_t id) const {
    size_t mask = slots.size() - 1, at = size_t(uint32_t(id) * 2654435769u >> 8) & mask;
    while (slots[at] && slots[at]->Id != id) at = (at + 1) & mask;
    return at;
  }
  std::vector<Pointer> slots;
};
