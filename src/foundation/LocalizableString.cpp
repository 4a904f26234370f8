#include "foundation/LocalizableString.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "foundation/config/Progress.h"

void LocalizableString::ParseJsonConfigData(const std::string& json) {
  List<Ptr<LocalizableStringConfig>> read;
  Json::Read(json, read);
  for (auto& row : read) Add(row->English, row);
}

std::string LocalizableString::GetLocalizable(const std::string& key) const {
  if (auto row = rows.Get(key))
    return targetLanguage == Language::Chinese ? row->Chinese : row->English;
  Log::Warning(" LocalizableString.Get cannot find configuration data LocalizableStringConfig {}",
               key);
  return key;
}
