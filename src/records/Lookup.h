#pragma once

#include "foundation/ConfigManager.h"

// For the sources of records: where they find rows and each other.

// A row that the record keeps once it has been looked up.
template <class Row>
const Ptr<Row>& Lookup(Ptr<Row>& row, int32_t id) {
  if (!row) row = ConfigManager::Instance().Get<Row>(id);
  return row;
}
template <class Row>
const Ptr<Row>& Lookup(int32_t id) {
  return ConfigManager::Instance().Get<Row>(id);
}

constexpr int32_t kFirstQualityId = 10000;  // of the table of qualities

// The text at a place that counts from 1, or nothing.
inline std::string TextAt(const List<std::string>& texts, int32_t place) {
  return place >= 1 && size_t(place) <= texts.size() ? texts[place - 1] : "";
}

// The first record whose member has the value, or none.
template <class Record, class Member, class Value>
Ptr<Record> FirstWith(Member Record::*member, const Value& value,
                      const List<Ptr<Record>>& records) {
  for (auto& each : records)
    if (*each.*member == value) return each;
  return nullptr;
}
