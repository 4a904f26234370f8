#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Calendar.h"
#include "engine/ui/Text.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "progress/UnlockManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIContext.h"

using namespace GameEventDef;

namespace {

struct Prospect {
  int32_t levelsAway = 0;  // 0 when there is none
  std::string text;
};

Prospect NextFeature(int32_t heroLevel) {
  Ptr<UnlockConfig> next;
  for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>()) {
    // The way to the next rank is open from the start, and only taught later.
    bool isRank = row->Id == Feature::Ranks || row->Id == Feature::Promotion;
    bool isAhead = !isRank && row->UnlockLevel > heroLevel && row->IsShowUnlockAnimation == 1 &&
                   !UnlockManager::Instance().IsUnlock(Feature(row->Id));
    if (isAhead && (!next || row->UnlockLevel < next->UnlockLevel)) next = row;
  }
  if (!next) return {};
  std::string name = Utils::TextOf("UnlockConfig", next->Id, "_unlock_name");
  return {next->UnlockLevel - heroLevel, Localize("Hud/next_at_level", name, next->UnlockLevel)};
}

// None while the hero may be promoted already, which the button for it shows.
Prospect NextRank(int32_t heroLevel) {
  auto& task = Player().UpgradeTask;
  auto& rank = Lookup<LevelTaskConfig>(task ? task->LevelTaskId : 0);
  int32_t highest = ConfigManager::Instance().GetLastConfig<LevelTaskConfig>()->Id;
  if (!rank || rank->Id == highest || rank->MaxLevel <= heroLevel) return {};
  std::string name = Utils::TextOf("LevelTaskConfig", rank->Id + 1, "_level_task_desc");
  return {rank->MaxLevel - heroLevel, Localize("Hud/next_at_level", name, rank->MaxLevel)};
}

// Each chapter of the campaign has a landscape of its own.
Prospect NextChapter() {
  if (!UnlockManager::Instance().IsUnlock(Feature::Campaign)) return {};
  auto& level = Lookup<AdventureLevelConfig>(Player().GameData->AdventureLevelId);
  if (!level) return {};
  auto& levels = ConfigManager::Instance().GetList<AdventureLevelConfig>();
  auto first = std::ranges::find(levels, level->Chapter + 1, &AdventureLevelConfig::Chapter);
  if (first == levels.end()) return {};
  return {(*first)->Id - level->Id, Localize("Hud/next", (*first)->Title())};
}

// A feature leads when the next day of play opens it. Else the rank and the chapter take turns by
// the day, so that there is something new to read.
Prospect NextProspect() {
  constexpr int32_t kLevelsOfADay = 2;
  int32_t heroLevel = Player().GameData->Level;
  auto feature = NextFeature(heroLevel), rank = NextRank(heroLevel), chapter = NextChapter();
  if (feature.levelsAway > 0 && feature.levelsAway <= kLevelsOfADay) return feature;
  bool isRankDue = Calendar::Now().Days() % 2 == 0;
  if (rank.levelsAway > 0 && (isRankDue || chapter.levelsAway == 0)) return rank;
  return chapter.levelsAway > 0 ? chapter : feature;
}

// A line of the main screen that tells what the next levels will bring.
class ComingUp : public UIView {
  COMPONENT(ComingUp, UIView)
 protected:
  void OnStart() override {
    for (auto event : {EVENT_GAME_LEVEL, EVENT_TITLE_MEN_CHANGED, EVENT_ADVANCED_LEVEL_CHANGE})
      AddGlobalEvent(event, [this] { Show(); });
    Show();
  }

 private:
  void Show() { node->Get<Text>()->SetText(NextProspect().text); }
};
COMPONENT_SOURCE(ComingUp)

}  // namespace
