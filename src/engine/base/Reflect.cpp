/*
 * Converts between text and typed values, guided by a TypeInfo, and builds the tables of fields.
 * Enumerators and field names both arrive as the source text of a macro's arguments, so
 * EachEnumerator splits either. FromText chooses a reader by kind and calls itself for the
 * elements of a list, while the Parse and Print overloads handle vectors, rectangles and colours.
 */
#include "engine/base/Reflect.h"

#include <fmt/format.h>

#include <charconv>

#include "engine/base/Real.h"
#include "engine/base/Utf8.h"

namespace {

using Utf8::Trim;

// Calls use(name, value) for each enumerator until it returns true.
template <class Use>
bool EachEnumerator(std::string_view list, Use use) {
  // Counts as C++ does: "A, B = 5, C" gives 0, 5 and 6. An explicit value has to be a decimal
  // literal, since from_chars reads nothing else here.
  int32_t value = 0;
  while (!list.empty()) {
    auto comma = list.find(',');
    auto entry = Trim(list.substr(0, comma));
    if (auto equals = entry.find('='); equals != entry.npos) {
      auto number = Trim(entry.substr(equals + 1));
      std::from_chars(number.data(), number.data() + number.size(), value);
      entry = Trim(entry.substr(0, equals));
    }
    if (!entry.empty() && use(entry, value)) return true;
    ++value;
    if (comma == list.npos) break;
    list.remove_prefix(comma + 1);
  }
  return false;
}

template <class T>
bool ReadWholeText(std::string_view text, void* value) {
  const char* last = text.data() + text.size();
  auto [end, error] = ReadNumber(text.data(), last, *static_cast<T*>(value));
  // Trailing characters count as failure, although the number before them is already stored:
  // "12px" leaves 12 and returns false.
  return error == std::errc() && end == last;
}

template <size_t N>
bool ParseFloats(std::string_view text, float (&values)[N], size_t least) {
  size_t read = 0;
  while (read < N) {
    auto comma = text.find(',');
    if (!Utf8::ParseNumber(text.substr(0, comma), values[read++])) return false;
    // The text may end early once `least` numbers are read. The rest of the array keeps what the
    // caller put there.
    if (comma == text.npos) return read >= least;
    text.remove_prefix(comma + 1);
  }
  return true;  // more than a vector needs is ignored
}

}  // namespace

// The name must match exactly, including case. Without a match, value stays untouched.
bool ParseEnumerator(std::string_view enumerators, std::string_view text, int32_t& value) {
  return EachEnumerator(enumerators, [&](std::string_view name, int32_t number) {
    if (name != text) return false;
    value = number;
    return true;
  });
}

std::string PrintEnumerator(std::string_view enumerators, int32_t value) {
  // The number itself is the result when no enumerator has this value. If several share it, the
  // first one listed wins.
  std::string text = std::to_string(value);
  EachEnumerator(enumerators, [&](std::string_view name, int32_t number) {
    if (number != value) return false;
    text = name;
    return true;
  });
  return text;
}

bool FromText(const TypeInfo& type, void* value, std::string_view text) {
  switch (type.kind) {
    case Kind::Bool:
      *static_cast<bool*>(value) = text == "true";
      // Text other than these two words has stored false by now, but is reported as a failure.
      return text == "true" || text == "false";
    case Kind::Int32: return ReadWholeText<int32_t>(text, value);
    case Kind::UInt32: return ReadWholeText<uint32_t>(text, value);
    case Kind::Int64: return ReadWholeText<int64_t>(text, value);
    case Kind::UInt64: return ReadWholeText<uint64_t>(text, value);
    case Kind::Float: return ReadWholeText<float>(text, value);
    case Kind::Double: return ReadWholeText<double>(text, value);
    case Kind::String: *static_cast<std::string*>(value) = text; return true;
    case Kind::Enum:
      return ParseEnumerator(type.enumerators(), text, *static_cast<int32_t*>(value));
    case Kind::Value: return type.parse(value, text);
    case Kind::List: {
      // The new text replaces the old items instead of adding to them.
      type.clear(value);
      bool read = true;
      for (size_t from = 0; from < text.size();) {
        size_t comma = std::min(text.find(',', from), text.size());
        // A bad element doesn't stop the loop: for integers "1,x,3" stores 1, 0, 3 and returns
        // false. An empty text gives an empty list, and a comma at the very end adds no element.
        read &= FromText(type.element(), type.append(value), Trim(text.substr(from, comma - from)));
        from = comma + 1;
      }
      return read;
    }
    // Records, pointers, maps and references can't be read from a single text.
    default: return false;
  }
}

const std::vector<FieldInfo>& reflect::MakeFields(void (*collect)(std::vector<FieldInfo>&)) {
  auto* found = new std::vector<FieldInfo>;
  collect(*found);
  found->shrink_to_fit();
  return *found;
}

void reflect::Reset(void* pointer) { *static_cast<AnyPtr*>(pointer) = AnyPtr(); }
bool reflect::IsNone(const void* pointer) { return !*static_cast<const AnyPtr*>(pointer); }
// The index is ignored; it is there to fit the signature of TypeInfo::at.
void* reflect::RecordAt(const void* pointer, size_t) {
  return static_cast<const AnyPtr*>(pointer)->Record();
}

void reflect::FieldCollector::Add(std::string_view names, const Member* member) {
  EachEnumerator(names, [&](std::string_view name, int32_t) {
    // The distance is measured in a sample record but holds for every object of that type.
    size_t offset = static_cast<const char*>(member->place) - static_cast<const char*>(record);
    if (!member->items) found.push_back({std::string(name), offset, member->type});
    for (size_t i = 0; i < member->items; ++i) {
      // An array Price of three 4-byte items at offset 8 becomes Price1 at 8, Price2 at 12 and
      // Price3 at 16.
      found.push_back(
          {std::string(name) + std::to_string(i + 1), offset + i * member->size, member->type});
    }
    // Names and members run in step, so this advances once per name, and returning false keeps the
    // walk going to the last one.
    ++member;
    return false;
  });
}

bool Parse(std::string_view text, Vec2& value) {
  float v[2] = {};
  if (!ParseFloats(text, v, 2)) return false;
  value = {v[0], v[1]};
  return true;
}

bool Parse(std::string_view text, Vec3& value) {
  float v[3] = {};
  // Two numbers are enough: "1,2" leaves z at 0.
  if (!ParseFloats(text, v, 2)) return false;
  value = {v[0], v[1], v[2]};
  return true;
}

bool Parse(std::string_view text, Rect& value) {
  float v[4] = {};
  if (!ParseFloats(text, v, 4)) return false;
  value = {v[0], v[1], v[2], v[3]};
  return true;
}

bool Parse(std::string_view text, Color& value) {
  text = Trim(text);
  if (text.size() != 7 && text.size() != 9) return false;
  uint32_t hex = 0;
  // Starts after the first character, which is compared with '#' below. The length check above
  // ensures that there is one.
  auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), hex, 16);
  if (text[0] != '#' || error != std::errc() || end != text.data() + text.size()) return false;
  // With nine characters the lowest byte is alpha: #FF000080 splits into the colour FF0000 and 128
  // / 255, about 0.5.
  value = text.size() == 7 ? Color::Hex(hex) : Color::Hex(hex >> 8, float(hex & 255) / 255);
  return true;
}

std::string Print(const Vec2& value) { return fmt::format("{},{}", value.x, value.y); }
std::string Print(const Vec3& value) { return fmt::format("{},{},{}", value.x, value.y, value.z); }
std::string Print(const Rect& value) {
  return fmt::format("{},{},{},{}", value.x, value.y, value.width, value.height);
}
std::string Print(const Color& value) {
  uint32_t c = value.Packed();
  // Prints the lowest byte first and alpha last, so a packed 0x800000FF becomes #FF000080, the
  // longer form that Parse accepts.
  return fmt::format("#{:02X}{:02X}{:02X}{:02X}", c & 255, c >> 8 & 255, c >> 16 & 255, c >> 24);
}
