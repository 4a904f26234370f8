#pragma once

#include <map>
#include <memory>
#include <stdexcept>
#include <string>

#include "engine/json/Json.h"

namespace Sandbox {

// Named records that are saved together in one file. With an empty path nothing is saved.
class Store {
 public:
  explicit Store(std::string path);

  // Makes the record if it is new. Changes to it are written by the next Save.
  template <class T>
  T& Get(const std::string& name) {
    Entry& entry = entries[name];
    if (!entry.record) {
      auto record = std::make_shared<T>();
      if (!entry.text.empty()) Json::Read(entry.text, *record);
      entry.record = record;
      entry.type = &TypeOf<T>();
    }
    if (entry.type != &TypeOf<T>())
      throw std::logic_error("two types of record are called " + name);
    return *static_cast<T*>(entry.record.get());
  }
  void Save();

 private:
  struct Entry {
    std::string text;  // as it was in the file, until somebody asks for the record
    std::shared_ptr<void> record;
    const TypeInfo* type = nullptr;
  };

  std::string path, saved;
  std::map<std::string, Entry> entries;
};

}  // namespace Sandbox
