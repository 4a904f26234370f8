#include "engine/base/Preferences.h"

#include <fmt/format.h>

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/json/Json.h"

namespace {

Map<std::string, std::string> values;
std::string folder, path;
bool changed = false;

template <class Number>
Number Get(const std::string& key, Number otherwise) {
  if (auto* value = values.Find(key)) Utf8::ParseNumber(*value, otherwise);
  return otherwise;
}

}  // namespace

void Preferences::Open(const std::string& in) {
  folder = in;
  path = folder.empty() ? "" : folder + "/preferences.json";
  values = {};
  changed = false;
  auto text = Files::Read(path);
  if (!text) return;
  std::vector<std::string> problems;
  Json::Read(*text, values, {.problems = &problems});
  if (problems.empty()) return;
  auto damaged = path + ".damaged";
  Log::Error("preferences are lost and kept as {}: {}", damaged, problems[0]);
  std::error_code error;
  std::filesystem::rename(path, damaged, error);
  values = {};
}

const std::string& Preferences::Folder() { return folder; }

void Preferences::Flush() {
  if (changed && !path.empty())
    changed = !Files::Write(path, Json::Write(values, Json::Style::Indented));
}

std::string Preferences::GetText(const std::string& key, const std::string& otherwise) {
  return values.Get(key, otherwise);
}
int64_t Preferences::GetInt(const std::string& key, int64_t otherwise) {
  return Get(key, otherwise);
}
float Preferences::GetFloat(const std::string& key, float otherwise) { return Get(key, otherwise); }

void Preferences::SetText(const std::string& key, const std::string& value) {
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
void Preferences::Delete(const std::string& key) { changed |= values.erase(key); }
void Preferences::DeleteAll() {
  values = {};
  changed = true;
}
