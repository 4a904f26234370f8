#pragma once

#include <bit>
#include <cstdint>
#include <vector>

// Finds the pointer of an id. One flat array, since most look-ups wait for memory.
template <class Pointer>
class IdIndex {
 public:
  void Reserve(size_t count) { slots.assign(std::bit_ceil(count * 3 / 2 + 1), {}); }
  // False when the id is there already. No more than were reserved.
  bool Add(int32_t id, const Pointer& pointer) {
    Slot& slot = slots[Seek(id)];
    if (slot.pointer) return false;
    slot = {id, pointer};
    return true;
  }
  // Or an empty one.
  const Pointer& Find(int32_t id) const {
    static const Pointer none;
    return slots.empty() ? none : slots[Seek(id)].pointer;
  }
  void Clear() { slots = std::vector<Slot>(); }  // `= {}` would keep the memory

 private:
  struct Slot {
    int32_t id = 0;
    Pointer pointer;
  };
  size_t Seek(int32_t id) const {
    size_t mask = slots.size() - 1, at = size_t(uint32_t(id) * 2654435769u >> 8) & mask;
    while (slots[at].pointer && slots[at].id != id) at = (at + 1) & mask;
    return at;
  }
  std::vector<Slot> slots;
};
