#include "data/LocalSave.h"

#include "engine/base/Log.h"
#include "engine/base/Preferences.h"

bool LocalSave::Load(const std::string& key, const TypeInfo& type, void* record) {
  auto text = Preferences::GetText(key);
  if (text.empty()) return false;
  if (Json::ReadInto(type, record, text, {})) return true;
  auto damaged = key + "_damaged";
  Log::Error("What was saved as {} can't be read and is kept as {}", key, damaged);
  Preferences::SetText(damaged, text);
  Preferences::Delete(key);
  return false;
}

void LocalSave::Save(const std::string& key, const TypeInfo& type, const void* record) {
  Preferences::SetText(key, Json::WriteFrom(type, record, Json::Style::Indented));
  Preferences::Flush();
}
