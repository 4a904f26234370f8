#pragma once

#include <string>

#include "engine/json/Json.h"

// Records among the preferences of the device.
namespace LocalSave {

// A text that can't be read is kept under another key.
bool Load(const std::string& key, const TypeInfo& type, void* record);
void Save(const std::string& key, const TypeInfo& type, const void* record);

// None when nothing was saved.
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
