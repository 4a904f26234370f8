#pragma once

#include <bit>
#include <cstddef>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/json/Json.h"
#include "records/Player.h"

// Names a field of a record, as in &GameData::Level.
class FieldId {
 public:
  template <class Record, class Value>
  FieldId(Value Record::* field)
      : offset(std::bit_cast<std::ptrdiff_t>(field)), record(typeid(Record)) {}
  bool operator==(const FieldId&) const = default;

 private:
  std::ptrdiff_t offset;
  std::type_index record;
};

// Whoever changes the player's state announces the fields. That raises the events by which screens
// follow them, each once; the table in StateChanges.cpp names these events. A field without a row
// raises nothing: it gets one with the first screen or red dot that follows it.
void AnnounceChanges(const std::vector<FieldId>& fields);
inline void AnnounceChange(FieldId field) { AnnounceChanges({field}); }
// Some events carry a number: the key of the entry that has changed, or the field's new value.
void AnnounceNumber(FieldId field, int64_t number);

// The server sends the whole state again after a reconnect. This announces every field that
// differs, so screens need no code of their own for it.
void AnnounceStateChanges(const GamePlayerData& before, const GamePlayerData& now);

// Stores a record that the client asks for again after a reconnect. Only a change is announced.
template <class Record>
void StoreAgain(Own<Record> GamePlayerData::* field, GamePlayerData& player,
                const Ptr<Record>& record) {
  Ptr<Record> before = std::exchange(player.*field, record);
  if (Json::Write(before) != Json::Write(record)) AnnounceChange(field);
}
