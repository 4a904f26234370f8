/*
 * Gives one element two looks: a plate with the title's name on it, or a general icon beside the
 * rank's description. SetTitleData prefers a known title, then the rank of the stage, then the
 * first rank. ShowTitle and ShowRank each hide the other's text, so a bar can be filled again for
 * another player.
 */
#include "ui/common/LevelTitleBar.h"

#include "data/AppearanceHandler.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/growth/Levels.h"

COMPONENT_SOURCE(LevelTitleBar)
COMPONENT_SOURCE(WornTitle)

namespace {

constexpr float kRankIconSize = 44;

}  // namespace

void LevelTitleBar::SetTitleData(int32_t title, int32_t stage) {
  auto& tables = ConfigManager::Instance();
  // A title below 1 means none and skips the look-up. An unknown title ends up at the rank in the
  // same way.
  if (auto worn = title >= 1 ? tables.Get<AppearanceConfig>(title) : nullptr) {
    ShowTitle(*worn);
  } else if (tables.Get<LevelTaskConfig>(kRankOfStageZero + stage)) {
    ShowRank(kRankOfStageZero + stage);
  } else {
    Reset();
  }
}

void LevelTitleBar::Reset() { ShowRank(kRankOfStageZero + 1); }

void LevelTitleBar::ShowTitle(const AppearanceConfig& title) {
  TitleText->node->SetActive(false);
  if (title.Icon.empty()) return;
  Utils::LoadSpriteAsync(Icon, title.Icon[0], true);
  PlateText->node->SetActive(true);
  PlateText->SetText(AppearanceHandler::GetName(title));
}

void LevelTitleBar::ShowRank(int32_t rankId) {
  Utils::LoadSpriteAsync(Icon, "lookicon_title");
  Icon->node->SetSize({kRankIconSize, kRankIconSize});
  PlateText->node->SetActive(false);
  TitleText->node->SetActive(true);
  TitleText->SetText(Utils::TextOf("LevelTaskConfig", rankId, "_level_task_desc"));
}

void WornTitle::Show(int32_t title) {
  auto row = title >= 1 ? Lookup<AppearanceConfig>(title) : nullptr;
  node->SetActive(row && !row->Icon.empty());
  // Stage 0 is a mere filler: a title that has a row takes the first branch of SetTitleData, which
  // doesn't look at the stage.
  if (row) plate->SetTitleData(title, 0);
}
