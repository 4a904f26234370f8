#pragma once

#include <string>
#include <vector>

#include "engine/json/Json.h"
#include "foundation/IdIndex.h"
#include "foundation/config/BaseConfig.h"

// What a row class may say about its table, with constants of these names.
struct TableTraits {
  std::string_view References;  // where the ids and asset names in it lead
  double IdleSeconds = 300;     // it is unloaded when it hasn't been used for so long
  bool HasArrays = false;       // its lists are JSON arrays and not texts
};

// One configuration table. It is loaded on first use and unloaded after some idle time.
class ConfigDataCollection {
 public:
  // All tables, whether loaded or not.
  static std::vector<ConfigDataCollection*>& All();

  const std::string name;
  const TypeInfo& row;
  const TableTraits traits;

  // Reads the table unless it is loaded. Throws when it can't: an unreadable file is tried
  // again with the next look-up, one with a bad text stays empty until it is dropped.
  void Load();
  void ParseJsonConfigData(const std::string& json);
  void Clear();
  void DoUpdate();

  bool IsValidate() const { return isValidate; }
  bool IsTimeout() const;

  // Reads rows without keeping them, for checks.
  virtual std::vector<Ptr<BaseConfig>> Read(const std::string& json,
                                            const Json::Options& options) const = 0;

 protected:
  ConfigDataCollection(const TypeInfo& row, const TableTraits& traits);
  ConfigDataCollection(const ConfigDataCollection&) = delete;

  virtual void ReadRows(const std::string& json, const Json::Options& options) = 0;
  virtual void DropRows() = 0;
  // Restarts the idle timeout.
  void NoteAccess();
  void WarnAboutId(int32_t id) const;

 private:
  double timeStamp = 0;
  bool isValidate = false;
};

// The rows of one class. What isn't defined here is in ConfigTables.h.
template <class T>
class ConfigDataList : public ConfigDataCollection {
 public:
  static ConfigDataList& Instance() { return instance; }

  // In the order of the file.
  const List<Ptr<T>>& DataList() {
    NoteAccess();
    return rows;
  }
  // Returns the row, or none. To keep it, copy the pointer, because the table may be unloaded.
  // Callers pass 0 where there is nothing to look up, such as for a card that nobody holds.
  const Ptr<T>& Get(int32_t id) {
    NoteAccess();
    auto& row = byId.Find(id);
    if (!row && id != 0) WarnAboutId(id);
    return row;
  }

  std::vector<Ptr<BaseConfig>> Read(const std::string& json,
                                    const Json::Options& options) const override;

 private:
  ConfigDataList();
  void ReadRows(const std::string& json, const Json::Options& options) override;
  void DropRows() override;

  static ConfigDataList& instance;

  List<Ptr<T>> rows;
  IdIndex<Ptr<T>> byId;
};
