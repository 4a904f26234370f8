/*
 * Holds the translation rows twice: by English text for look-ups, and as a list in file order.
 * ParseJsonConfigData fills both through Add, and Clear empties both. Additions and reads refresh
 * one time stamp, from which IsTimeout tells whether the texts are idle.
 */
#include "foundation/LocalizableString.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "foundation/config/Progress.h"

void LocalizableString::ParseJsonConfigData(const std::string& json) {
  isValidate = true;
  List<Row> read;
  Json::Read(json, read);
  for (auto& row : read) Add(row->English, row);
}

void LocalizableString::Add(const std::string& key, const Row& row) {
  timeStamp = Time::Game();
  // A repeated key replaces the earlier row here, while the list below keeps both.
  byKey[key] = row;
  rows.push_back(row);
}

std::string LocalizableString::GetLocalizable(const std::string& key) {
  // Going through DataDic makes a look-up count as an access, even when the key is unknown.
  if (auto row = DataDic().Get(key))
    return targetLanguage == Language::Chinese ? row->Chinese : row->English;
  Log::Warning(" LocalizableString.Get cannot find configuration data LocalizableStringConfig {}",
               key);
  return key;
}

const Map<std::string, LocalizableString::Row>& LocalizableString::DataDic() {
  timeStamp = Time::Game();
  return byKey;
}

const List<LocalizableString::Row>& LocalizableString::DataList() {
  timeStamp = Time::Game();
  return rows;
}

void LocalizableString::Clear() {
  byKey = nullptr;
  rows = nullptr;
  isValidate = false;
  timeStamp = 0;
}

bool LocalizableString::IsTimeout() const {
  constexpr double kIdleSeconds = 300;
  // After a last access at 100 s, this is true from 400 s on.
  return Time::Game() - timeStamp >= kIdleSeconds;
}
