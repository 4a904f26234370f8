#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/Json.h"

struct DragonQualityConfig;
enum class BonusTypeEnum : int32_t;

// Random draws, and look-ups in records and tables.
namespace Utils {

// Draws up to `count` different indexes, each with a chance in proportion to its weight.
std::vector<size_t> DrawByWeight(int32_t count, const List<float>& weights);

// Up to `count` different items in the order in which they were drawn; none when there are fewer.
template <class T>
List<T> GetRandom(int32_t count, const List<T>& items, const List<float>& weights) {
  List<T> drawn = kEmpty;
  if (count > 0 && items.size() >= size_t(count))
    for (size_t place : DrawByWeight(count, weights)) drawn.push_back(items[place]);
  return drawn;
}

// Returns the item, or an empty one for an index outside the list.
template <class T>
T TryGetValue(const List<T>& items, int32_t index) {
  return index >= 0 && size_t(index) < items.size() ? items[size_t(index)] : T();
}

// Reads a record; none from a text that isn't JSON.
template <class T>
Ptr<T> ToJson(std::string_view text) {
  auto record = New<T>();
  return !text.empty() && Json::Read(text, *record) ? record : nullptr;
}

// A field by its name: GetPropertyValueByReflection<float>(row, "Quality7").
template <class Value, class Record>
const Value& GetPropertyValueByReflection(const Record& record, std::string_view name) {
  for (auto& field : TypeOf<Record>().fields())
    if (field.name == name && field.type == &TypeOf<Value>())
      return *reinterpret_cast<const Value*>(reinterpret_cast<const char*>(&record) + field.offset);
  throw std::invalid_argument(" This type:" + std::string(TypeOf<Record>().name) +
                              "No attributes:" + std::string(name));
}

// Returns a text that belongs to a row: TextOf("UnlockConfig", 10005, "_unlock_name").
std::string TextOf(const char* table, int32_t id, const char* ending);
std::string GetAttributeName(BonusTypeEnum type);   // throws when the table lacks it
std::string GetAttributeName2(BonusTypeEnum type);  // in the player's language
Ptr<DragonQualityConfig> GetQualityConfig(int32_t quality);

}  // namespace Utils
