#pragma once

#include "foundation/ConfigManager.h"

// Helpers for the member functions of records.

// Returns the table row with that id, and caches it in `row`.
template <class Row>
const Ptr<Row>& Lookup(Ptr<Row>& row, int32_t id) {
  if (!row) row = ConfigManager::Instance().Get<Row>(id);
  return row;
}
template <class Row>
const Ptr<Row>& Lookup(int32_t id) {
  return ConfigManager::Instance().Get<Row>(id);
}
template <class Row, class Id>
  requires std::is_enum_v<Id>
const Ptr<Row>& Lookup(Id id) {
  return Lookup<Row>(int32_t(id));
}

constexpr int32_t kFirstQualityId = 10000;  // of the table of qualities

// Returns the text at a position that counts from 1, or an empty text.
inline std::string TextAt(const List<std::string>& texts, int32_t place) {
  return place >= 1 && size_t(place) <= texts.size() ? texts[place - 1] : "";
}

// Returns the first record whose member has the value, or null.
template <class Record, class Member, class Value>
Ptr<Record> FirstWith(Member Record::* member, const Value& value,
                      const List<Ptr<Record>>& records) {
  for (auto& each : records)
    if (*each.*member == value) return each;
  return nullptr;
}
