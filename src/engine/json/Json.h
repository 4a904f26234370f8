#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Reflect.h"

// Reads and writes everything that has FIELDS.
//
// Reading is lenient: names may differ in case, unknown members are dropped, absent ones leave the
// field as it was, numbers may stand in texts and the reverse. What can't be read is skipped and
// reported. A list may also come as one text, as cells of tables do: "1,2,3", or "1,2_3,4" when
// the items are vectors; so a row of a table needs nothing but FIELDS.
namespace Json {

struct Options {
  // For checking data: unknown members, repeated ones and wrong types are problems too.
  bool strict = false;
  // Receives "path: what is wrong". Without it the log does.
  std::vector<std::string>* problems = nullptr;
  // A name that differs from a field's only in case is unknown.
  bool exactCase = false;
  // Leaves nulls out of lists and maps of records. The rows of a grid, a list of lists, keep
  // theirs.
  bool dropNullRecords = false;
  // A text with more items in all its lists and maps together is refused.
  size_t mostItems = SIZE_MAX;
  // For tables: a list in a row must be written as one text, and null is an empty list.
  bool listsAreCells = false;
};

enum class Style { Compact, Indented };

bool ReadInto(const TypeInfo& type, void* value, std::string_view text, const Options& options);
std::string WriteFrom(const TypeInfo& type, const void* value, Style style);

// False when the text isn't JSON; the value may then be half read.
template <class T>
bool Read(std::string_view text, T& value, const Options& options = {}) {
  return ReadInto(TypeOf<T>(), &value, text, options);
}

template <class T>
std::string Write(const T& value, Style style = Style::Compact) {
  return WriteFrom(TypeOf<T>(), &value, style);
}

}  // namespace Json
