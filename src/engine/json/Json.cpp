/*
 * Reads JSON text straight into C++ values that a TypeInfo describes, and writes such values as
 * JSON. ReadInto runs a Reader, whose Value looks at the next byte and passes a Target, the type
 * and address to fill, on to Object, Array or Scalar. A value that doesn't fit is noted as a
 * problem and reading goes on, while broken syntax throws a Mistake and ends it. WriteFrom runs a
 * Printer, which walks the same TypeInfo and feeds a rapidjson writer.
 */
#include "engine/json/Json.h"

#include <fmt/format.h>
#include <rapidjson/prettywriter.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Utf8.h"

namespace {

// Deeper texts are refused, so that neither reading them nor freeing what was read can exhaust
// the stack.
constexpr size_t kMostLevels = 128;

// Folds only the letters A to Z; bytes of other characters must be equal.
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
    // Only the two words get here, in whatever case, so a length of 4 means "true".
    value = text.size() == 4;
  } else {
    return false;
  }
  return true;
}

bool ParseEnum(const TypeInfo& type, std::string_view text, int32_t& value) {
  // A number is taken as it is, without a look at the enumerators; other text must name one.
  return Utf8::ParseNumber(text, value) || ParseEnumerator(type.enumerators(), text, value);
}

bool ParseScalar(const TypeInfo& type, void* to, std::string_view text);

// Replaces the list by the pieces of one text: "1,2,3" gives three numbers, an empty text an empty
// list. One piece that doesn't fit empties the list again, so "1,x,3" leaves no half-read numbers
// behind.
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
    // An empty text counts as success and leaves the value as it was.
    case Kind::Value: return text.empty() || type.parse(to, text);
    case Kind::List: return ParseCell(type, to, text);
    // Records, maps, pointers and references can't be read from a single text.
    default: return false;
  }
}

// Servers and tables may hold any number, and the game adds to their levels, counts and times and
// turns seconds into milliseconds. With this distance from the limits none of that can overflow.
void KeepFromLimits(const TypeInfo& type, void* value) {
  constexpr int32_t kLargest32 = 2'100'000'000;
  constexpr int64_t kLargest64 = int64_t(1) << 53;  // JSON has no exact number beyond it
  if (type.kind == Kind::Int32) {
    auto& number = *static_cast<int32_t*>(value);
    // The largest int32_t, 2147483647, becomes 2100000000, which leaves room to add about 47
    // million.
    number = std::clamp(number, -kLargest32, kLargest32);
  } else if (type.kind == Kind::Int64 && type.name.empty()) {  // not for an Identity
    auto& number = *static_cast<int64_t*>(value);
    number = std::clamp(number, -kLargest64, kLargest64);
  } else if (type.kind == Kind::List) {
    for (size_t i = 0; i < type.size(value); ++i) KeepFromLimits(type.element(), type.at(value, i));
  }
}

// Whether a byte stands for itself within a JSON string. A table is faster than comparing.
constexpr auto kPlain = [] {
  std::array<bool, 256> plain;
  // Bytes from 0x80 on count as plain, so UTF-8 passes through unchanged. Control characters
  // don't, because JSON allows them only as escapes.
  for (size_t c = 0; c < plain.size(); ++c) plain[c] = c >= ' ' && c != '"' && c != '\\';
  return plain;
}();

// Reads a text straight into a value, in one pass. Members without a field are skipped.
class Reader {
 public:
  // Thrown for a syntax error.
  struct Mistake {
    const char* what;
  };

  // Keeps pointers into the text, which must therefore outlive the reader and the views it
  // returns.
  Reader(std::string_view text, const Json::Options& options)
      : at(text.data()), end(at + text.size()), options(options) {}

  std::vector<std::string> problems;

  // After a Mistake, this is where reading stopped.
  const char* Place() const { return at; }

  void Read(const TypeInfo& type, void* value) {
    Value({&type, value});
    SkipSpace();
    if (at < end) throw Mistake{"Nothing may follow the value."};
  }

 private:
  struct Target {
    const TypeInfo* type = nullptr;  // none: nobody wants the value
    void* at = nullptr;
  };
  // An object or list that is being read. Levels live in the stack frames of Object and Array and
  // are linked outwards, so that Problem can tell the path to a value.
  struct Level {
    Target target;
    const Level* around;
    // A view of the input or of Object's own buffer, replaced with the next member.
    std::string_view key = {};
    size_t field = 0;             // the one expected next
    std::vector<bool> seen = {};  // fields
  };

  void Value(Target to) {
    SkipSpace();
    switch (Peek()) {
      case '{': return Object(to);
      case '[': return Array(to);
      // One buffer serves all string values, because each is stored before the next is read.
      case '"': return Scalar(to, Text(text), Kind::String);
      case 't': return Scalar(to, Word("true"), Kind::Bool);
      case 'f': return Scalar(to, Word("false"), Kind::Bool);
      case 'n': return Word("null"), None(to);
      // The end of the input also lands here, and Number refuses it.
      default: return Scalar(to, Number(), Kind::Double);
    }
  }

  void Object(Target to) {
    Level level{Enter(to, Kind::Record, Kind::Map, "can't be an object"), innermost};
    // Set only after Enter, so that a problem found there is reported at its place in the level
    // around.
    innermost = &level;
    // Names need a buffer of their own for each object: the values within would overwrite the
    // shared one, and Problem still needs the key.
    std::string unescaped;
    for (bool more = !Closes('}'); more; more = Continues('}')) {
      if (Peek() != '"') throw Mistake{"The name of a member is missing."};
      level.key = Text(unescaped);
      SkipSpace();
      if (!Skip(':')) throw Mistake{"A colon is missing."};
      // The null must be looked for before Member runs, because Member inserts the entry into the
      // map at once.
      if (!options.dropNullRecords || !SkipNullRecord(level)) Value(Member(level));
    }
    Leave();
  }

  // Only servers' payloads and tables are read with these options.
  bool IsFromOutside() const { return options.dropNullRecords || options.listsAreCells; }

  // A list that is the whole text is no cell, so a table can itself be a list whose rows hold
  // cells.
  bool IsCell(Target to) const {
    return options.listsAreCells && innermost && to.type && to.type->kind == Kind::List;
  }

  void Array(Target to) {
    // Only noted: the items are still read into the list.
    if (IsCell(to)) Problem("must be a text");
    Level level{Enter(to, Kind::List, Kind::List, "can't be a list"), innermost};
    innermost = &level;
    auto [list, items] = level.target;
    for (bool more = !Closes(']'); more; more = Continues(']')) {
      if (options.dropNullRecords && SkipNullRecord(level)) continue;
      if (list) CountItems(1);
      // The item is appended before it is read, so Problem can take the list's size less one as
      // its index. Without a list the items are only checked for syntax.
      Value(list ? Target{&list->element(), list->append(items)} : Target());
    }
    Leave();
  }

  // Returns whether the next item of a list or map was a null that is to be left out.
  bool SkipNullRecord(const Level& level) {
    const TypeInfo* type = level.target.type;
    if (!type || type->kind == Kind::Record) return false;
    // In a list or map that itself lies in a list, nulls stay as empty pointers; leaving them out
    // would shift the later items of a row. The level around has a type here, since whatever lies
    // within an unwanted value is unwanted too.
    bool isGridRow = level.around && level.around->target.type->kind == Kind::List;
    SkipSpace();
    if (Peek() != 'n' || type->element().kind != Kind::Pointer || isGridRow) return false;
    Word("null");
    return true;
  }

  // The limit holds for the whole text, all lists and maps together, not for each of them.
  void CountItems(size_t count) {
    itemCount += count;
    if (itemCount > options.mostItems) throw Mistake{"There are too many items."};
  }

  // Steps into an object or list: passes the bracket that the caller has seen, follows pointers
  // and returns what is to be filled. If the type doesn't fit, the empty Target makes everything
  // within be skipped. Each call needs a Leave, even then.
  Target Enter(Target to, Kind wanted, Kind other, const char* problem) {
    if (++depth > kMostLevels) throw Mistake{"Nested too deeply."};
    ++at;
    const TypeInfo* type = to.type;
    while (type && type->kind == Kind::Pointer) type = &type->element();
    // The types are checked before any pointer is followed, so a misfit leaves the value
    // untouched.
    if (type && type->kind != wanted && type->kind != other) {
      Problem(problem);
      return {};
    }
    while (to.type && to.type->kind == Kind::Pointer) {
      to = {&to.type->element(), to.type->append(to.at)};
    }
    // Lists and maps are replaced by what the text holds. A record is not cleared, so fields that
    // the text doesn't mention keep their values.
    if (to.type && to.type->kind != Kind::Record) to.type->clear(to.at);
    return to;
  }
  void Leave() {
    // The level is about to leave the caller's stack frame, so it must be unlinked first.
    innermost = innermost->around;
    --depth;
  }

  bool Closes(char bracket) {
    SkipSpace();
    return Skip(bracket);
  }
  // After a comma another item has to follow: for "[1,]" this returns true, and then Value refuses
  // the bracket.
  bool Continues(char bracket) {
    if (Closes(bracket)) return false;
    if (!Skip(',')) throw Mistake{"A comma or a closing bracket is missing."};
    SkipSpace();
    return true;
  }

  // A null empties texts, cells and pointers and removes other lists and maps. Numbers and the
  // remaining kinds keep what they had, and no problem is noted.
  void None(Target to) {
    if (!to.type) return;
    if (IsCell(to)) return to.type->clear(to.at);
    switch (to.type->kind) {
      case Kind::List:
      case Kind::Map: to.type->remove(to.at); break;
      case Kind::Pointer: to.type->clear(to.at); break;
      case Kind::String: static_cast<std::string*>(to.at)->clear(); break;
      default: break;
    }
  }

  // Values that nobody wants are frequent, and cost no call.
  void Scalar(Target to, std::string_view value, Kind given) {
    if (to.type) StoreScalar(to, value, given);
  }

  void StoreScalar(Target to, std::string_view value, Kind given) {
    Kind wanted = to.type->kind;
    if (wanted == Kind::List) [[unlikely]] {
      if (IsCell(to) && given != Kind::String) return Problem("must be a text");
      // The commas are counted before ParseScalar splits the text and appends its pieces; "1,2,3"
      // adds 2.
      CountItems(std::count(value.begin(), value.end(), ','));
    }
    if (!ParseScalar(*to.type, to.at, value)) {
      ReportUnfitValue(value);
    } else if (options.strict && wanted <= Kind::String) {
      // Value passes every number on as Double, so all number kinds are compared as that. The
      // value is already stored, and the problem only reports the mismatch.
      Kind like = wanted == Kind::Bool || wanted == Kind::String ? wanted : Kind::Double;
      if (like != given) Problem("has the wrong type");
    }
    if (IsFromOutside()) KeepFromLimits(*to.type, to.at);
  }

  [[gnu::cold]] void ReportUnfitValue(std::string_view value) {
    // Quotes at most 40 UTF-16 units, so a long value doesn't swell the message.
    Problem(fmt::format("can't be \"{}\"", Utf8::Head16(value, 40)));
  }

  Target Member(Level& level) {
    if (!level.target.type) return {};
    // Enter lets only records and maps through for an object, so what is no record here is a map.
    return level.target.type->kind == Kind::Record ? Field(level) : Entry(level);
  }

  // Members nearly always come in the order of the fields, so the search starts after the last.
  Target Field(Level& level) {
    const auto& fields = level.target.type->fields();
    size_t found = fields.size();
    // Goes once around all fields: with four of them and 2 expected next, the order is 2, 3, 0, 1.
    for (size_t n = 0, at = level.field; n < fields.size(); ++n, ++at) {
      if (at >= fields.size()) at = 0;
      if (fields[at].name.size() != level.key.size()) continue;
      if (fields[at].name == level.key) {
        found = at;
        break;
      }
      // Only remembered while the search goes on, because an exact match further along takes
      // precedence.
      if (!options.exactCase && EqualIgnoringCase(fields[at].name, level.key)) found = at;
    }
    if (found == fields.size()) {
      if (options.strict) Problem("is unknown");
      return {};
    }
    if (options.strict) {
      level.seen.resize(fields.size());
      // A repeated member is reported but still read, so the last value stays.
      if (level.seen[found]) Problem("is repeated");
      level.seen[found] = true;
    }
    level.field = found + 1;
    return {fields[found].type, static_cast<char*>(level.target.at) + fields[found].offset};
  }

  Target Entry(Level& level) {
    CountItems(1);
    const TypeInfo& map = *level.target.type;
    // If the size is the same after insert, the key was already there, and the new value goes into
    // the existing entry.
    const size_t before = map.size(level.target.at);
    Target entry{&map.element()};
    if (map.key().kind == Kind::String) {
      std::string key(level.key);
      entry.at = map.insert(level.target.at, &key);
    } else {
      // Keys that aren't strings are parsed into these bytes, so their type must be no larger than
      // an int64_t.
      alignas(int64_t) char key[sizeof(int64_t)];
      if (!ParseScalar(map.key(), key, level.key)) {
        Problem("is no key here");
        // The member's value is then read without being stored.
        return {};
      }
      entry.at = map.insert(level.target.at, key);
    }
    if (options.strict && map.size(level.target.at) == before) Problem("is repeated");
    return entry;
  }

  // Builds the path from the innermost level outwards. For the member id of the third item in
  // items, it grows from ".id" to "[2].id" to ".items[2].id", and then loses the first dot. Call
  // it only for a wanted value, since each level's type is used unchecked.
  void Problem(std::string_view what) {
    std::string path;
    for (auto* level = innermost; level; level = level->around) {
      auto [type, value] = level->target;
      path = type->kind == Kind::List ? fmt::format("[{}]{}", type->size(value) - 1, path)
                                      : fmt::format(".{}{}", level->key, path);
    }
    if (path.starts_with('.')) path.erase(0, 1);
    problems.push_back(fmt::format("{} {}", path.empty() ? "the text" : path, what));
  }

  // The zero at the end matches nothing that callers look for, so they need no check of their own
  // for the end.
  char Peek() const { return at < end ? *at : '\0'; }
  bool Skip(char expected) {
    if (Peek() != expected) return false;
    ++at;
    return true;
  }
  void SkipSpace() {
    while (at < end && (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t')) ++at;
  }

  std::string_view Word(std::string_view word) {
    // Only the start is compared. In "truex" the word is accepted, and the x fails as a missing
    // comma or as something after the value.
    if (!std::string_view(at, end).starts_with(word)) throw Mistake{"This is no value."};
    at += word.size();
    return word;
  }

  // Checks only the grammar and returns the characters; ParseScalar converts them, because it
  // knows the wanted type.
  std::string_view Number() {
    const char* start = at;
    Skip('-');
    // A zero at the front stands alone: of "012" only the 0 is read, and the 1 then fails as
    // something unexpected.
    if (!Skip('0')) SkipDigits();
    if (Skip('.')) SkipDigits();
    if (Skip('e') || Skip('E')) {
      if (!Skip('-')) Skip('+');
      SkipDigits();
    }
    return {start, at};
  }
  void SkipDigits() {
    auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    const char* start = std::exchange(at, std::find_if_not(at, end, isDigit));
    // At least one digit is required, which is what refuses "-", "1." and "1e".
    if (at == start) throw Mistake{"This is no value."};
  }

  // A string without escapes is returned as a view of the input, without a copy.
  std::string_view Text(std::string& unescaped) {
    auto isPlain = [](char c) { return kPlain[uint8_t(c)]; };
    const char* start = ++at;
    at = std::find_if_not(start, end, isPlain);
    if (Skip('"')) return {start, at - 1};
    // At the first byte that isn't plain, the part read so far moves into the caller's buffer, and
    // the rest is added there piece by piece.
    unescaped.assign(start, at);
    while (!Skip('"')) {
      if (Skip('\\')) {
        Unescape(unescaped);
      } else if (at < end && isPlain(*at)) {
        unescaped += *at++;
      } else {
        // Reached at the end of the input and also at a raw control character.
        throw Mistake{"A text ends too early."};
      }
    }
    return unescaped;
  }
  void Unescape(std::string& to) {
    // The letter and its meaning have the same index in both: n is at 5, and so is the line feed.
    constexpr std::string_view kLetters = "\"\\/bfnrt", kMeanings = "\"\\/\b\f\n\r\t";
    if (!Skip('u')) {
      size_t meaning = at < end ? kLetters.find(*at) : kLetters.npos;
      if (meaning == kLetters.npos) throw Mistake{"There is no such escape."};
      to += kMeanings[meaning];
      ++at;
      return;
    }
    // A server may cut a name within a surrogate pair. The lone half reads as U+FFFD.
    char32_t character = Unit();
    if (character >= 0xD800 && character < 0xDC00 && std::string_view(at, end).starts_with("\\u")) {
      // Remembers the place before the second escape, in case it doesn't belong to the first.
      const char* next = std::exchange(at, at + 2);
      char32_t half = Unit();
      if (half >= 0xDC00 && half < 0xE000) {
        // D83D and DE00 give 0x10000 + 0xF400 + 0x200, which is U+1F600.
        character = 0x10000 + ((character - 0xD800) << 10) + (half - 0xDC00);
      } else {
        // The second escape is no matching half, so it is read again as a character of its own.
        at = next;
      }
    }
    Utf8::Append(to, character >= 0xD800 && character < 0xE000 ? 0xFFFD : character);
  }
  // Four hexadecimal digits.
  char32_t Unit() {
    uint16_t unit = 0;
    const char* stop = at + std::min<ptrdiff_t>(4, end - at);
    // from_chars stops at the first character that is no hexadecimal digit, or at the end of the
    // input, so it reaches at + 4 only after four digits.
    if (std::from_chars(at, stop, unit, 16).ptr != at + 4)
      throw Mistake{"There is no such escape."};
    at += 4;
    return unit;
  }

  // Must stay declared before end, which the constructor computes from it.
  const char* at;
  const char* end;
  const Json::Options options;
  size_t depth = 0, itemCount = 0;
  // Not unwound when a Mistake is thrown: afterwards it points to a level that is gone, so only
  // Place and problems may be used then.
  const Level* innermost = nullptr;
  std::string text;  // the last string that had escapes
};

std::string PlaceIn(std::string_view text, size_t offset) {
  text = text.substr(0, offset);
  return fmt::format("line {}, column {}", 1 + std::count(text.begin(), text.end(), '\n'),
                     text.size() - (text.rfind('\n') + 1) + 1);
}

// A template, because rapidjson's compact and indenting writers are separate types. It keeps only
// a reference, so the writer must outlive it.
template <class Writer>
class Printer {
 public:
  explicit Printer(Writer& out) : out(out) {}

  void Print(const TypeInfo& type, const void* value) {
    switch (type.kind) {
      case Kind::Bool: out.Bool(*static_cast<const bool*>(value)); break;
      case Kind::Int32:
      // Enums are written as numbers, which ParseEnum accepts back.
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
    // JSON has no infinity and no NaN, so both become null.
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
    // A list that is none is written as null, an empty one as [].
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
      // Names in JSON are always strings, so another key is first written as a text of its own:
      // the number 7 becomes the name "7".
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

// Returns whether the text was valid JSON; values that didn't fit don't make it false. What was
// read before a syntax error stays in the value.
bool ReadInto(const TypeInfo& type, void* value, std::string_view text, const Options& options) {
  Reader reader(text, options);
  auto& problems = reader.problems;
  bool isJson = true;
  try {
    reader.Read(type, value);
  } catch (const Reader::Mistake& mistake) {
    isJson = false;
    auto place = PlaceIn(text, size_t(reader.Place() - text.data()));
    problems.push_back(fmt::format("{}: {}", place, mistake.what));
  }

  // A caller that passes a list gets all problems added to it and nothing is logged. Otherwise one
  // warning shows the first and the number of the others.
  if (options.problems) {
    std::move(problems.begin(), problems.end(), std::back_inserter(*options.problems));
  } else if (!problems.empty()) {
    Log::Warning("Unreadable in JSON: {}{}", problems[0],
                 problems.size() > 1 ? fmt::format(" (and {} more)", problems.size() - 1) : "");
  }
  return isJson;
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
