/*
 * Converts a loosely typed argument to the type that a screen's OnShow asks for, with plain values
 * going by way of text. Read turns to Parse only after an exact match, a null and the direct
 * conversions have been ruled out. Parse writes into the caller's variable, and ScreenAccess logs
 * what doesn't fit.
 */
#include "ui/Arguments.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"

// Null comes either as nullptr or as the JSON text null. Read accepts both and leaves the wanted
// variable as it was.
bool Argument::IsNull() const {
  auto* json = std::any_cast<Json>(&value);
  return json ? json->text == "null" : std::any_cast<std::nullptr_t>(&value) != nullptr;
}

bool Argument::Parse(const TypeInfo& type, void* wanted) const {
  auto* json = std::any_cast<Json>(&value);
  // Kinds up to enumerations are the plain values, which JSON may also give as numerals.
  bool isPlain = type.kind <= Kind::Enum;
  if (json && !isPlain) {
    std::vector<std::string> problems;
    // A reported problem counts as a misfit even if the reading itself succeeded.
    bool isJson =
        ::Json::ReadInto(type, wanted, json->text, {.strict = true, .problems = &problems});
    return isJson && problems.empty();
  }
  std::string text;
  if (json) {
    // Both 5 and "5" end up as the text 5, since quoted text is decoded and a numeral is taken as
    // it stands.
    bool isQuoted = json->text.starts_with('"');
    if (json->text.starts_with('{') || json->text.starts_with('[')) return false;
    if (!isQuoted) text = json->text;
    if (isQuoted && !::Json::Read(json->text, text)) return false;
  } else if (auto* given = std::any_cast<std::string>(&value)) {
    text = *given;
  } else if (auto* whole = std::any_cast<int64_t>(&value)) {
    text = std::to_string(*whole);
  } else if (auto* real = std::any_cast<double>(&value)) {
    text = fmt::format("{}", *real);
  } else {
    return false;
  }
  // Lets a flag be given as a number too: 1 becomes "true" before FromText sees it.
  if (type.kind == Kind::Bool && (text == "0" || text == "1"))
    text = text == "1" ? "true" : "false";
  return isPlain && FromText(type, wanted, text);
}

std::string Argument::Describe() const {
  if (auto* json = std::any_cast<Json>(&value)) return json->text;
  if (auto* text = std::any_cast<std::string>(&value)) return '"' + *text + '"';
  if (auto* whole = std::any_cast<int64_t>(&value)) return std::to_string(*whole);
  if (auto* real = std::any_cast<double>(&value)) return fmt::format("{}", *real);
  return "a value of another type";
}

void ScreenAccess::LogMisfit(std::string_view view, const Arguments& arguments, size_t index,
                             std::string_view wanted) {
  bool isGiven = index < arguments.values.size();
  Log::Error("{} takes {} as argument {}, but got {}", view, wanted, index + 1,
             isGiven ? arguments.values[index].Describe() : "none");
}
