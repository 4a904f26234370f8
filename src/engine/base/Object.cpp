#include "engine/base/Object.h"

std::vector<Object::Slot> Object::slots;

namespace {
std::vector<uint32_t> freeSlots;
int32_t lastId = 0;
}  // namespace

Object::Object() : id(++lastId) {
  if (freeSlots.empty()) {
    slot = uint32_t(slots.size());
    slots.emplace_back();
  } else {
    slot = freeSlots.back();
    freeSlots.pop_back();
  }
  slots[slot].alive = true;
}

Object::~Object() {
  slots[slot].alive = false;
  ++slots[slot].generation;
  freeSlots.push_back(slot);
}
