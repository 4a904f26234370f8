/*
 * Gives each object a fresh id and a slot in a shared table. The destructor raises the slot's
 * generation before offering the slot for reuse, so a handle that noted the old generation can't
 * match the next object there.
 */
#include "engine/base/Object.h"

#include <string>

// Never destroyed: objects may outlive them when the program ends.
std::vector<Object::Slot>& Object::slots = *new std::vector<Slot>;

namespace {
auto& freeSlots = *new std::vector<uint32_t>;
int32_t lastId = 0;
}  // namespace

void AbsentObject::Throw(const std::type_info& type) {
  throw AbsentObject(std::string("no object behind a reference to ") + type.name());
}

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

// Includes retired objects, whose slots become free only in the destructor.
size_t Object::Alive() { return slots.size() - freeSlots.size(); }

Object::~Object() {
  slots[slot].alive = false;
  ++slots[slot].generation;
  freeSlots.push_back(slot);
}
