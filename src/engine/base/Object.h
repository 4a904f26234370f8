#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

// Thrown when a reference to something that has gone is followed. The frame loop catches it at
// the hook, handler or routine that did it, logs it and goes on.
struct AbsentObject : std::runtime_error {
  using std::runtime_error::runtime_error;
  // Not inline, or every use of a reference would contain it.
  [[noreturn]] static void Throw(const std::type_info& type);
};

// Base of everything that a Ref can watch. An object first retires (it reads as absent
// everywhere) and is freed later, so that code running inside it can finish.
class Object {
 public:
  Object();
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  // Never changes and is never used again for another object.
  int32_t InstanceId() const { return id; }
  bool Retired() const { return !slots[slot].alive; }
  static size_t Alive();  // the number of objects not yet freed

  // This object's counterpart in the copy. Set only while a subtree is being cloned.
  mutable Object* twin = nullptr;

 protected:
  void Retire() { slots[slot].alive = false; }

 private:
  template <class T>
  friend class Ref;
  struct Slot {
    uint32_t generation = 1;
    bool alive = false;
  };
  static std::vector<Slot>& slots;

  uint32_t slot;
  int32_t id;
};

// A checked handle: false as soon as the object is destroyed. Following it stays safe until the
// object is freed at the end of the frame, and throws AbsentObject after that.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : object(object) {
    if (!object) return;
    slot = object->Object::slot;
    generation = Object::slots[slot].generation;
  }
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U>& other) : object(other.object), slot(other.slot), generation(other.generation) {}

  explicit operator bool() const {
    return object && Object::slots[slot].generation == generation && Object::slots[slot].alive;
  }
  T* operator->() const {
    if (!object || Object::slots[slot].generation != generation) AbsentObject::Throw(typeid(T));
    return object;
  }
  T& operator*() const { return *operator->(); }
  // Whether it referred to an object that has been destroyed since. An empty Ref never expires.
  bool Expired() const { return object && !*this; }
  // The object, or nullptr when it has gone.
  T* Get() const { return *this ? object : nullptr; }

  bool operator==(const Ref& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }
  bool operator==(std::nullptr_t) const { return !*this; }

 private:
  template <class U>
  friend class Ref;
  T* object = nullptr;
  uint32_t slot = 0;
  uint32_t generation = 0;
};
