/*
 * Keeps all values as text in one map, which Open loads from a JSON file and Flush writes back.
 * Numbers are turned into text when set and parsed again when read. Setters only mark the map as
 * changed, so many changes between two flushes cost one write.
 */
#include "engine/base/Preferences.h"

#include <fmt/format.h>

#include "engine/base/Saves.h"
#include "engine/base/Utf8.h"
#include "engine/json/Json.h"

namespace {

Map<std::string, std::string> values;
std::string folder, path;
bool changed = false;

template <class Number>
Number Get(const std::string& key, Number otherwise) {
  // The fallback doubles as the output of the parser, so a missing key returns it as given.
  if (auto* value = values.Find(key)) Utf8::ParseNumber(*value, otherwise);
  return otherwise;
}

}  // namespace

void Preferences::Open(const std::string& in) {
  folder = in;
  path = folder.empty() ? "" : folder + "/preferences.json";
  values = {};
  changed = false;
  auto isValid = [](const std::string& text) {
    Map<std::string, std::string> read;
    std::vector<std::string> problems;
    // Saves may test both the file and its backup, so each goes into a scratch map.
    return Json::Read(text, read, {.problems = &problems}) && problems.empty();
  };
  if (auto text = Saves::Read(path, isValid)) Json::Read(*text, values);
}

const std::string& Preferences::Folder() { return folder; }

void Preferences::Flush() {
  // A write that reports failure leaves the flag set, and the next call tries again.
  if (changed && !path.empty())
    changed = !Saves::Write(path, Json::Write(values, Json::Style::Indented));
}

std::string Preferences::GetText(const std::string& key, const std::string& otherwise) {
  return values.Get(key, otherwise);
}
int64_t Preferences::GetInt(const std::string& key, int64_t otherwise) {
  return Get(key, otherwise);
}
float Preferences::GetFloat(const std::string& key, float otherwise) { return Get(key, otherwise); }

void Preferences::SetText(const std::string& key, const std::string& value) {
  auto* stored = values.Find(key);
  // Setting an equal value must not cause a write.
  if (stored && *stored == value) return;
  values[key] = value;
  changed = true;
}
void Preferences::SetInt(const std::string& key, int64_t value) {
  SetText(key, std::to_string(value));
}
void Preferences::SetFloat(const std::string& key, float value) {
  SetText(key, fmt::to_string(value));
}

bool Preferences::Has(const std::string& key) { return values.contains(key); }
// The |= keeps an earlier unsaved change pending when the key is absent.
void Preferences::Delete(const std::string& key) { changed |= values.erase(key); }
void Preferences::DeleteAll() {
  values = {};
  changed = true;
}
