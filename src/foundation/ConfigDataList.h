#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "foundation/config/BaseConfig.h"

struct SkeletonSoundConfig;

// One configuration table: read when somebody first looks into it, dropped when nobody has for a
// while.
class ConfigDataCollection {
 public:
  // All tables, whether loaded or not.
  static std::vector<ConfigDataCollection*>& All();

  const std::string name;
  const TypeInfo& row;

  // Reads the table unless it is loaded. Throws when it can't: a table without a file is tried
  // again with the next look-up, one with a bad text stays empty until it is dropped.
  void Load();
  void ParseJsonConfigData(const std::string& json);
  void Clear();
  void DoUpdate();

  bool IsValidate() const { return isValidate; }
  bool IsTimeout() const;

 protected:
  ConfigDataCollection(const TypeInfo& row, double idleSeconds);
  ConfigDataCollection(const ConfigDataCollection&) = delete;

  virtual void Read(const std::string& json) = 0;
  virtual void Drop() = 0;
  // Notes an access.
  void Touch();
  void ReadRows(const TypeInfo& type, void* rows, const std::string& json);
  void Warn(int32_t id) const;

 private:
  double idleSeconds;
  double timeStamp = 0;
  bool isValidate = false;
};

template <class T>
class ConfigDataList : public ConfigDataCollection {
 public:
  static ConfigDataList& Instance() {
    static ConfigDataList list;
    return list;
  }

  // In the order of the file.
  const List<Ptr<T>>& DataList() {
    Touch();
    return rows;
  }
  // The row, or none. Whoever keeps it keeps a copy of the pointer: the table may be dropped.
  const Ptr<T>& Get(int32_t id) {
    Touch();
    auto found = places.find(id);
    if (found != places.end()) return rows[found->second];
    static const Ptr<T> none;
    Warn(id);
    return none;
  }

 private:
  ConfigDataList() : ConfigDataCollection(TypeOf<T>(), 300) {}

  void Read(const std::string& json) override {
    List<Ptr<T>> read;
    ReadRows(TypeOf<List<Ptr<T>>>(), &read, json);
    places.reserve(read.size());
    for (auto& each : read) {
      // The first row of an id wins.
      if (places.emplace(each->Id, rows.size()).second) {
        rows.push_back(each);
      } else {
        Warn(each->Id);
      }
    }
  }
  void Drop() override {
    rows = nullptr;
    places.clear();
  }

  List<Ptr<T>> rows;
  std::unordered_map<int32_t, size_t> places;
};

// Makes tables known that nobody has looked into yet: `static const ConfigTables<TaskConfig>
// tables;`
template <class... Rows>
struct ConfigTables {
  ConfigTables() { (ConfigDataList<Rows>::Instance(), ...); }
};

// The sounds of skeleton animations, by the names of skeleton and event.
class SkeletonSoundCollection : public ConfigDataCollection {
 public:
  static SkeletonSoundCollection& Instance();

  // The row, or none. Without an event name: the sound of showing up.
  Ptr<SkeletonSoundConfig> Get(const std::string& skeletonName, const std::string& eventName);

 private:
  SkeletonSoundCollection();
  void Read(const std::string& json) override;
  void Drop() override;

  std::unordered_map<std::string, Ptr<SkeletonSoundConfig>> rows;
};
