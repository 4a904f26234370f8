#pragma once

#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/assets/Assets.h"
#include "foundation/ConfigDataList.h"

// A field of any record as texts: one for each entry of a list. Values of other kinds give none.
inline std::vector<std::string> FieldTexts(const TypeInfo& type, const void* value) {
  if (type.kind == Kind::String) return {*static_cast<const std::string*>(value)};
  if (type.kind == Kind::Int32 || type.kind == Kind::Enum)
    return {std::to_string(*static_cast<const int32_t*>(value))};
  if (type.kind == Kind::Value) return {type.print(value)};
  std::vector<std::string> texts;
  for (size_t i = 0; type.kind == Kind::List && i < type.size(value); ++i)
    for (auto& text : FieldTexts(type.element(), type.at(value, i))) texts.push_back(text);
  return texts;
}

struct TableCell {
  int32_t rowId;
  std::vector<std::string> texts;
};

// A column of a shipped table, by their names. Throws when there is none.
inline std::vector<TableCell> TableColumn(std::string_view table, std::string_view column) {
  for (auto* each : ConfigDataCollection::All()) {
    auto& fields = each->row.fields();
    auto field = std::ranges::find(fields, column, &FieldInfo::name);
    if (each->name != table || field == fields.end()) continue;
    std::vector<TableCell> cells;
    if (!Assets::Current().Find(table)) return cells;
    for (auto& row : each->Read(Assets::Read(table), {}))
      cells.push_back({row->Id, FieldTexts(*field->type, reinterpret_cast<const char*>(row.Get()) +
                                                             field->offset)});
    return cells;
  }
  throw std::runtime_error(std::string(table) + " has no " + std::string(column));
}
