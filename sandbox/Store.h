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

  // Makes the record if it is new. Changes to it are written by the next Save, but later ones may
  // not be: who keeps the reference calls Hold.
  template <class T>
  T& Get(const std::string& name) {
    return Use<T>(entries[name], name);
  }
  template <class T>
  T& Hold(const std::string& name) {
    Entry& entry = entries[name];
    entry.isHeld = true;
    return Use<T>(entry, name);
  }

  // Writes the records that may have changed since the last time.
  void Save();
  // Writes all of them, which takes longer than a frame.
  void SaveAll();

 private:
  struct Entry {
    std::string text;  // as it was last written or read
    std::shared_ptr<void> record;
    const TypeInfo* type = nullptr;
    bool isUsed = false;  // since the last Save
    bool isHeld = false;
  };

  template <class T>
  T& Use(Entry& entry, const std::string& name) {
    if (!entry.record) {
      auto record = std::make_shared<T>();
      if (!entry.text.empty()) Json::Read(entry.text, *record);
      entry.record = record;
      entry.type = &TypeOf<T>();
    }
    if (entry.type != &TypeOf<T>())
      throw std::logic_error("two types of record are called " + name);
    entry.isUsed = true;
    return *static_cast<T*>(entry.record.get());
  }

  std::string Content() const;

  std::string path;
  bool isSaved = false;
  std::map<std::string, Entry> entries;
};

}  // namespace Sandbox
