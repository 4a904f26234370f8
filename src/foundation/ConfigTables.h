#pragma once

#include "foundation/ConfigDataList.h"

// Makes the tables of these row classes. One source does that for each table:
//
//   static const ConfigTables<TaskConfig, UnlockConfig> progressTables;
//
// Only such sources include this header, since the compiler takes long to describe a row.
template <class... Rows>
struct ConfigTables {
  ConfigTables() { (ConfigDataList<Rows>::Instance(), ...); }
};

// Never destroyed: nothing may depend on the order in which a program ends.
template <class T>
ConfigDataList<T>& ConfigDataList<T>::instance = *new ConfigDataList;

template <class T>
ConfigDataList<T>::ConfigDataList()
    : ConfigDataCollection(TypeOf<T>(), [] {
        TableTraits traits;
        if constexpr (requires { T::References; }) traits.References = T::References;
        if constexpr (requires { T::IdleSeconds; }) traits.IdleSeconds = T::IdleSeconds;
        if constexpr (requires { T::HasArrays; }) traits.HasArrays = T::HasArrays;
        return traits;
      }()) {}

template <class T>
std::vector<Ptr<BaseConfig>> ConfigDataList<T>::Read(const std::string& json,
                                                     const Json::Options& options) const {
  List<Ptr<T>> read;
  Json::Read(json, read, options);
  return {read.begin(), read.end()};
}

template <class T>
void ConfigDataList<T>::ReadRows(const std::string& json, const Json::Options& options) {
  Json::Read(json, rows, options);
  auto& all = rows.Edit();
  byId.Reserve(all.size());
  // The first row of an id wins.
  for (size_t i = 0; i < all.size();) {
    if (byId.Add(all[i])) {
      ++i;
    } else {
      WarnAboutId(all[i]->Id);
      all.erase(all.begin() + ptrdiff_t(i));
    }
  }
}

template <class T>
void ConfigDataList<T>::DropRows() {
  rows = nullptr;
  byId.Clear();
}
