#include "ui/common/LevelTitleBar.h"

#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"

namespace {

constexpr int32_t kRankOfStageZero = 20000;

}  // namespace

void LevelTitleBar::SetTitleData(int32_t title, int32_t stage) {
  auto& tables = ConfigManager::Instance();
  if (auto worn = title >= 1 ? tables.Get<AppearanceConfig>(title) : nullptr) {
    TitleText->node->SetActive(false);
    if (!worn->Icon.empty()) Utils::LoadSpriteAsync(Icon, worn->Icon[0]);
  } else if (tables.Get<LevelTaskConfig>(kRankOfStageZero + stage)) {
    ShowRank(kRankOfStageZero + stage);
  } else {
    Reset();
  }
}

void LevelTitleBar::Reset() { ShowRank(kRankOfStageZero + 1); }

void LevelTitleBar::ShowRank(int32_t rankId) {
  Utils::LoadSpriteAsync(Icon, "lookicon_title");
  TitleText->node->SetActive(true);
  TitleText->SetText(Utils::TextOf("LevelTaskConfig", rankId, "_level_task_desc"));
}
