#pragma once

#include <string>

#include "engine/json/Json.h"

// Stores records as JSON in the device's preferences.
namespace LocalSave {

// A save that can't be read is moved to the key KEY_damaged, and false is returned.
bool Load(const std::string& key, const TypeInfo& type, void* record);
void Save(const std::string& key, const TypeInfo& type, const void* record);

// Returns null when nothing was saved.
template <class T>
Ptr<T> Load(const std::string& key) {
  auto record = New<T>();
  return Load(key, TypeOf<T>(), record.Get()) ? record : nullptr;
}
template <class T>
void Save(const std::string& key, const T& record) {
  Save(key, TypeOf<T>(), &record);
}

}  // namespace LocalSave
