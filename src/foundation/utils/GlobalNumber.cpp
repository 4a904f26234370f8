#include "foundation/utils/GlobalNumber.h"

#include "engine/base/Utf8.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Progress.h"

int32_t GlobalNumber(int32_t row, size_t part) {
  auto& found = ConfigManager::Instance().Get<GameGlobalConfig>(row);
  if (!found || found->Value.empty()) return 0;
  auto parts = Utf8::Split(found->Value[0], ':');
  int32_t number = 0;
  if (part < parts.size()) Utf8::ParseNumber(parts[part], number);
  return number;
}
