#pragma once

#include <bit>
#include <cstdint>
#include <vector>

// Finds the place of an id in a list. One flat array, since most look-ups wait for memory.
class IdIndex {
 public:
  static constexpr int32_t kNone = -1;

  void Reserve(size_t count) { slots.assign(std::bit_ceil(count * 3 / 2 + 1), {}); }
  // False when the id is there already. No more than were reserved.
  bool Add(int32_t id, int32_t place) {
    Slot& slot = slots[Seek(id)];
    if (slot.place != kNone) return false;
    slot = {id, place};
    return true;
  }
  int32_t Find(int32_t id) const { return slots.empty() ? kNone : slots[Seek(id)].place; }
  void Clear() { slots = {}; }

 private:
  struct Slot {
    int32_t id = 0, place = kNone;
  };
  size_t Seek(int32_t id) const {
    size_t mask = slots.size() - 1, at = size_t(uint32_t(id) * 2654435769u >> 8) & mask;
    while (slots[at].place != kNone && slots[at].id != id) at = (at + 1) & mask;
    return at;
  }
  std::vector<Slot> slots;
};
