#include "engine/json/Json.h"

#include <fmt/format.h>
#include <rapidjson/error/en.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Utf8.h"

namespace {

// Deeper texts are refused, so that neither reading them nor freeing what was read can exhaust
// the stack.
constexpr size_t MostLevels = 128;

bool EqualIgnoringCase(std::string_view a, std::string_view b) {
  auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [&](char x, char y) { return lower(x) == lower(y); });
}

bool ParseBool(std::string_view text, bool& value) {
  double number;
  if (Utf8::ParseNumber(text, number)) {
    value = number != 0;
  } else if (EqualIgnoringCase(text, "true") || EqualIgnoringCase(text, "false")) {
    value = text.size() == 4;
  } else {
    return false;
  }
  return true;
}

bool ParseEnum(const TypeInfo& type, std::string_view text, int32_t& value) {
  return Utf8::ParseNumber(text, value) || ParseEnumerator(type.enumerators(), text, value);
}

bool ParseScalar(const TypeInfo& type, void* to, std::string_view text);

bool ParseCell(const TypeInfo& list, void* to, std::string_view text) {
  const TypeInfo& element = list.element();
  list.clear(to);
  for (auto piece : Utf8::Split(text, element.kind == Kind::Value ? '_' : ',')) {
    if (ParseScalar(element, list.append(to), piece)) continue;
    list.clear(to);
    return false;
  }
  return true;
}

bool ParseScalar(const TypeInfo& type, void* to, std::string_view text) {
  switch (type.kind) {
    case Kind::Bool: return ParseBool(text, *static_cast<bool*>(to));
    case Kind::Int32: return Utf8::ParseNumber(text, *static_cast<int32_t*>(to));
    case Kind::UInt32: return Utf8::ParseNumber(text, *static_cast<uint32_t*>(to));
    case Kind::Int64: return Utf8::ParseNumber(text, *static_cast<int64_t*>(to));
    case Kind::UInt64: return Utf8::ParseNumber(text, *static_cast<uint64_t*>(to));
    case Kind::Float: return Utf8::ParseNumber(text, *static_cast<float*>(to));
    case Kind::Double: return Utf8::ParseNumber(text, *static_cast<double*>(to));
    case Kind::String: static_cast<std::string*>(to)->assign(text); return true;
    case Kind::Enum: return ParseEnum(type, text, *static_cast<int32_t*>(to));
    case Kind::Value: return text.empty() || type.parse(to, text);
    case Kind::List: return ParseCell(type, to, text);
    default: return false;
  }
}

// Takes the events of the parser and keeps the path to where the next value belongs. What belongs
// nowhere has no type and is read past.
class Reader : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Reader> {
 public:
  Reader(const TypeInfo& type, void* value, bool strict) : strict(strict), next{&type, value} {}

  std::vector<std::string> problems;

  bool Null() {
    Place place = Take();
    if (!place.type) return true;
    switch (place.type->kind) {
      case Kind::List:
      case Kind::Map: place.type->remove(place.at); break;
      case Kind::Pointer: place.type->clear(place.at); break;
      case Kind::String: static_cast<std::string*>(place.at)->clear(); break;
      default: break;
    }
    return true;
  }
  bool Bool(bool value) { return Scalar(value ? "true" : "false", Kind::Bool); }
  bool RawNumber(const char* text, unsigned size, bool) {
    return Scalar({text, size}, Kind::Double);
  }
  bool String(const char* text, unsigned size, bool) { return Scalar({text, size}, Kind::String); }

  bool StartObject() { return Enter(Kind::Record, Kind::Map, "can't be an object"); }
  bool StartArray() { return Enter(Kind::List, Kind::List, "can't be a list"); }
  bool EndObject(unsigned) { return Leave(); }
  bool EndArray(unsigned) { return Leave(); }

  bool Key(const char* text, unsigned size, bool) {
    Level& level = levels.back();
    if (!level.place.type) return true;
    level.key = {text, size};
    next = level.place.type->kind == Kind::Record ? Field(level) : Entry(level);
    return true;
  }

 private:
  struct Place {
    const TypeInfo* type = nullptr;
    void* at = nullptr;
  };
  struct Level {
    Place place;
    std::string_view key;
    size_t field = 0;        // the one expected next
    std::vector<bool> seen;  // fields
  };

  // Where the value that comes belongs.
  Place Take() {
    Place around = levels.empty() ? Place() : levels.back().place;
    if (!around.type || around.type->kind != Kind::List) return std::exchange(next, {});
    return {&around.type->element(), around.type->append(around.at)};
  }

  bool Enter(Kind wanted, Kind other, const char* problem) {
    if (levels.size() == MostLevels) return false;
    Place place = Take();
    const TypeInfo* type = place.type;
    while (type && type->kind == Kind::Pointer) type = &type->element();
    if (type && type->kind != wanted && type->kind != other) {
      Problem(problem);
      place = {};
    }
    while (place.type && place.type->kind == Kind::Pointer) {
      place = {&place.type->element(), place.type->append(place.at)};
    }
    if (place.type && place.type->kind != Kind::Record) place.type->clear(place.at);
    levels.push_back({place});
    return true;
  }
  bool Leave() {
    levels.pop_back();
    return true;
  }

  bool Scalar(std::string_view text, Kind given) {
    Place place = Take();
    if (!place.type) return true;
    Kind wanted = place.type->kind;
    if (!ParseScalar(*place.type, place.at, text)) {
      Problem(fmt::format("can't be \"{}\"", Utf8::Head16(text, 40)));
    } else if (strict && wanted <= Kind::String) {
      Kind like = wanted == Kind::Bool || wanted == Kind::String ? wanted : Kind::Double;
      if (like != given) Problem("has the wrong type");
    }
    return true;
  }

  // Members nearly always come in the order of the fields, so the search starts after the last.
  Place Field(Level& level) {
    const auto& fields = level.place.type->fields();
    size_t found = fields.size();
    for (size_t n = 0, at = level.field; n < fields.size(); ++n, ++at) {
      if (at >= fields.size()) at = 0;
      if (fields[at].name.size() != level.key.size()) continue;
      if (fields[at].name == level.key) {
        found = at;
        break;
      }
      if (EqualIgnoringCase(fields[at].name, level.key)) found = at;
    }
    if (found == fields.size()) {
      if (strict) Problem("is unknown");
      return {};
    }
    if (strict) {
      level.seen.resize(fields.size());
      if (level.seen[found]) Problem("is repeated");
      level.seen[found] = true;
    }
    level.field = found + 1;
    return {fields[found].type, static_cast<char*>(level.place.at) + fields[found].offset};
  }

  Place Entry(Level& level) {
    const TypeInfo& map = *level.place.type;
    const size_t before = map.size(level.place.at);
    Place entry{&map.element()};
    if (map.key().kind == Kind::String) {
      std::string key(level.key);
      entry.at = map.insert(level.place.at, &key);
    } else {
      alignas(int64_t) char key[sizeof(int64_t)];
      if (!ParseScalar(map.key(), key, level.key)) {
        Problem("is no key here");
        return {};
      }
      entry.at = map.insert(level.place.at, key);
    }
    if (strict && map.size(level.place.at) == before) Problem("is repeated");
    return entry;
  }

  void Problem(std::string_view what) {
    std::string path;
    for (auto& level : levels) {
      if (level.place.type->kind == Kind::List) {
        path += fmt::format("[{}]", level.place.type->size(level.place.at) - 1);
      } else {
        path += path.empty() ? "" : ".";
        path += level.key;
      }
    }
    problems.push_back(fmt::format("{} {}", path.empty() ? "the text" : path, what));
  }

  bool strict;
  Place next;
  std::vector<Level> levels;
};

std::string PlaceIn(std::string_view text, size_t offset) {
  text = text.substr(0, offset);
  return fmt::format("line {}, column {}", 1 + std::count(text.begin(), text.end(), '\n'),
                     text.size() - (text.rfind('\n') + 1) + 1);
}

template <class Writer>
class Printer {
 public:
  explicit Printer(Writer& out) : out(out) {}

  void Print(const TypeInfo& type, const void* value) {
    switch (type.kind) {
      case Kind::Bool: out.Bool(*static_cast<const bool*>(value)); break;
      case Kind::Int32:
      case Kind::Enum: out.Int(*static_cast<const int32_t*>(value)); break;
      case Kind::UInt32: out.Uint(*static_cast<const uint32_t*>(value)); break;
      case Kind::Int64: out.Int64(*static_cast<const int64_t*>(value)); break;
      case Kind::UInt64: out.Uint64(*static_cast<const uint64_t*>(value)); break;
      case Kind::Float: PrintReal(*static_cast<const float*>(value)); break;
      case Kind::Double: PrintReal(*static_cast<const double*>(value)); break;
      case Kind::String: PrintText(*static_cast<const std::string*>(value)); break;
      case Kind::Value: PrintText(type.print(value)); break;
      case Kind::Record: PrintRecord(type, value); break;
      case Kind::Pointer:
        if (const void* record = type.at(value, 0)) {
          Print(type.element(), record);
        } else {
          out.Null();
        }
        break;
      case Kind::List: PrintList(type, value); break;
      case Kind::Map: PrintMap(type, value); break;
      case Kind::Reference: out.Null(); break;
    }
  }

 private:
  void PrintText(std::string_view text) { out.String(text.data(), unsigned(text.size())); }

  // The shortest digits that read back as the same number.
  template <class Real>
  void PrintReal(Real value) {
    if (!std::isfinite(value)) return void(out.Null());
    auto digits = fmt::to_string(value);
    out.RawValue(digits.data(), digits.size(), rapidjson::kNumberType);
  }

  void PrintRecord(const TypeInfo& type, const void* value) {
    out.StartObject();
    for (auto& field : type.fields()) {
      out.Key(field.name.data(), unsigned(field.name.size()));
      Print(*field.type, static_cast<const char*>(value) + field.offset);
    }
    out.EndObject();
  }

  void PrintList(const TypeInfo& type, const void* value) {
    if (type.isNone(value)) return void(out.Null());
    out.StartArray();
    for (size_t n = 0; n < type.size(value); ++n) Print(type.element(), type.at(value, n));
    out.EndArray();
  }

  void PrintMap(const TypeInfo& type, const void* value) {
    if (type.isNone(value)) return void(out.Null());
    out.StartObject();
    type.each(value, [&](const void* key, void* item) {
      const TypeInfo& keys = type.key();
      auto name = keys.kind == Kind::String ? *static_cast<const std::string*>(key)
                                            : Json::WriteFrom(keys, key, Json::Style::Compact);
      out.Key(name.data(), unsigned(name.size()));
      Print(type.element(), item);
    });
    out.EndObject();
  }

  Writer& out;
};

}  // namespace

namespace Json {

bool ReadInto(const TypeInfo& type, void* value, std::string_view text, const Options& options) {
  std::string buffer(text);  // parsed in place
  rapidjson::InsituStringStream stream(buffer.data());
  rapidjson::Reader parser;
  Reader reader(type, value, options.strict);
  auto result = parser.Parse<rapidjson::kParseInsituFlag | rapidjson::kParseNumbersAsStringsFlag>(
      stream, reader);

  auto& problems = reader.problems;
  const char* error = nullptr;
  size_t offset = result.Offset();
  if (result.Code() == rapidjson::kParseErrorTermination) {
    error = "Nested too deeply.";
  } else if (result.IsError()) {
    error = rapidjson::GetParseError_En(result.Code());
  } else if (stream.Tell() < text.size()) {
    error = "The text holds a zero byte.";
    offset = stream.Tell();
  }
  if (error) problems.push_back(fmt::format("{}: {}", PlaceIn(text, offset), error));

  if (options.problems) {
    std::move(problems.begin(), problems.end(), std::back_inserter(*options.problems));
  } else if (!problems.empty()) {
    Log::Warning("Unreadable in JSON: {}{}", problems[0],
                 problems.size() > 1 ? fmt::format(" (and {} more)", problems.size() - 1) : "");
  }
  return !error;
}

std::string WriteFrom(const TypeInfo& type, const void* value, Style style) {
  rapidjson::StringBuffer buffer;
  if (style == Style::Compact) {
    rapidjson::Writer writer(buffer);
    Printer(writer).Print(type, value);
  } else {
    rapidjson::PrettyWriter writer(buffer);
    writer.SetIndent(' ', 2);
    Printer(writer).Print(type, value);
  }
  return {buffer.GetString(), buffer.GetSize()};
}

}  // namespace Json
