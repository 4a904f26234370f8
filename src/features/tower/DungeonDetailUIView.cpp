/*
 * Fills a page with the combat values of a level's monster, and a bubble that describes one buff.
 * The page keeps its level in OnShow and reads it in OnStart, so it closes at once if no level has
 * been set by then.
 */
#include "features/tower/DungeonDetailUIView.h"

#include "engine/base/Utf8.h"
#include "foundation/config/Campaign.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"

SCREEN_SOURCE(DungeonDetailUI)
SCREEN_SOURCE(DungeonSkillDetailPopupUI)

void DungeonDetailUIView::OnShow(Ptr<DungeonTowerConfig> level) { dungeonTowerConfig = level; }

void DungeonDetailUIView::OnStart() {
  if (!dungeonTowerConfig) return Close();
  DungeonTowerConfig& level = *dungeonTowerConfig;
  ShowMonster(level);
  size_t row = 0;
  // The order decides the rows: attack goes to row 0, health to 1, defense to 2 and speed to 3.
  for (int64_t value : {level.Attack, level.Hp, level.Defense, level.Speed})
    ValueText(row++)->SetText(std::to_string(value));
}

void DungeonSkillDetailPopupUIView::OnShow(Ref<Node> tapped, std::string title, std::string content,
                                           std::string level) {
  PointAt(tapped);
  TitleText->SetText(title);
  int32_t number = 0;
  Utf8::ParseNumber(level, number);
  AmountText->SetText(Utils::LevelText(number));
  DescriptionText->SetText(content);
}

void DungeonSkillDetailPopupUIView::OnStart() {
  constexpr float kSideMargin = 50;
  PlaceBox(kSideMargin);
}
