/*
 * Draws the bonus steps of one card collection as a list. OnShow turns the id it is given as text
 * into ConfigId, and OnStart needs that id to look up the row and the player's level. Each entry
 * of MinTalentLevels becomes one Step, which ThemeDetailItem colours by whether it is reached.
 */
#include "features/monstermanual/ThemeDetailUIView.h"

#include "data/DataManager.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Markup.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "records/Lookup.h"
#include "records/fights/Attributes.h"
#include "records/growth/MonsterCards.h"

COMPONENT_SOURCE(ThemeDetailItem)
SCREEN_SOURCE(ThemeDetailUI)

void ThemeDetailItem::Show(const Step& step) {
  const char* color = step.isReached ? "FAF1C8" : "CAA371";
  text1->SetText(Colored(color, step.requirement));
  text2->SetText(Colored(color, step.bonus));
  reached->SetActive(step.isReached);
  ahead->SetActive(!step.isReached);
}

void ThemeDetailUIView::OnShow(std::string collectionId) {
  // Text that isn't a number gives id 0.
  if (!Utf8::ParseNumber(collectionId, ConfigId)) ConfigId = 0;
}

void ThemeDetailUIView::OnStart() {
  auto& row = Lookup<CardCollectionConfig>(ConfigId);
  if (!row) return;
  title->SetText(TranslateCell(row->Name));
  int32_t level = MonsterCardsAllData::Of(Player()).GetCollectionLevel(ConfigId);
  std::vector<ThemeDetailItem::Step> steps;
  for (int32_t needed : row->MinTalentLevels) {
    // The list's size before the push is the index of the step being built, so the value is read
    // first.
    float value = MonsterCardsAllData::GetStepValue(*row, int32_t(steps.size()));
    // From 10 upwards a value is shown as a whole number, below that as a percentage: 0.05 takes
    // the second way.
    std::string amount = value >= 10 ? Utils::NumberToString(WholePart(value))
                                     : FloatExtensions::ToPercentage(value);
    steps.push_back(
        {needed == 1 ? Localize("Manual/activate_all") : Localize("Manual/all_reached", needed),
         Utils::GainText(TranslateCell(row->PermanentBonus1Desc), amount), level >= needed});
  }
  ListContent.Show(steps);
}
