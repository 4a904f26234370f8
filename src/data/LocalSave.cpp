/*
 * Keeps records as JSON text in the preferences, and sets unreadable text aside under a second key
 * so that the next save doesn't overwrite it.
 */
#include "data/LocalSave.h"

#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Utf8.h"

bool LocalSave::Load(const std::string& key, const TypeInfo& type, void* record) {
  auto text = Preferences::GetText(key);
  if (text.empty()) return false;
  // A record is a JSON object, so text such as `[1]` or `null` counts as damaged without being
  // parsed.
  bool isRecord = Utf8::Trim(text).starts_with('{');
  if (isRecord && Json::ReadInto(type, record, text, {.exactCase = true})) return true;
  auto damaged = key + "_damaged";
  Log::Error("What was saved as {} can't be read and is kept as {}", key, damaged);
  Preferences::SetText(damaged, text);
  Preferences::Delete(key);
  return false;
}

void LocalSave::Save(const std::string& key, const TypeInfo& type, const void* record) {
  Preferences::SetText(key, Json::WriteFrom(type, record, Json::Style::Indented));
}
