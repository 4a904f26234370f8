#include "ui/common/LevelTitleBar.h"

#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"

void LevelTitleBar::SetTitleData(int32_t title, int32_t stage) {
  auto& tables = ConfigManager::Instance();
  if (auto worn = title >= 1 ? tables.Get<AppearanceConfig>(title) : nullptr) {
    if (!worn->Icon.empty()) Utils::LoadSpriteAsync(Icon, worn->Icon[0]);
    TitleText->SetText(worn->Name.empty() ? "" : worn->Name[0]);
    return;
  }
  int32_t rank = tables.Get<LevelTaskConfig>(stage + 20000) ? stage + 20000 : 20001;
  Utils::LoadSpriteAsync(Icon, "icon_rank");
  TitleText->SetText(Utils::TextOf("LevelTaskConfig", rank, "_level_task_desc"));
}
