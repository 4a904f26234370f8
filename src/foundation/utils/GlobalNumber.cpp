/*
 * Looks up a global setting by using its enum value as the row id, and reads numbers out of its
 * first text.
 */
#include "foundation/utils/GlobalNumber.h"

#include "engine/base/Utf8.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Progress.h"

const List<std::string>& GlobalTexts(GlobalSetting setting) {
  // Static, because the function returns a reference that must outlive the call.
  static const List<std::string> none;
  auto& row = ConfigManager::Instance().Get<GameGlobalConfig>(int32_t(setting));
  return row ? row->Value : none;
}

int32_t GlobalNumber(GlobalSetting setting, size_t part) {
  auto& texts = GlobalTexts(setting);
  if (texts.empty()) return 0;
  auto parts = Utf8::Split(texts[0], ':');
  // For "5:10" part 1 is 10, while part 2 is past the end and leaves the 0.
  int32_t number = 0;
  if (part < parts.size()) Utf8::ParseNumber(parts[part], number);
  return number;
}
