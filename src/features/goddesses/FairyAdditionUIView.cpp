/*
 * Fills two lists for one goddess: a card for each of her favour stages, and a line for each
 * favour level with headers between them. OnStart reads her stored favour once and hands it to
 * both lists, and the items judge from it what is reached. OnShow has to set FairyId before
 * OnStart runs, since the lookups depend on it.
 */
#include "features/goddesses/FairyAdditionUIView.h"

#include "features/goddesses/GoddessTexts.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(FairyAdditionItem)
COMPONENT_SOURCE(FairyAttAdditionContentItem)
SCREEN_SOURCE(FairyAdditionUI)

void FairyAdditionItem::Show(const Stage& stage, int32_t index) {
  auto& row = *stage.row;
  int32_t threshold = row.GoodOpinionLevel[size_t(index)];
  bool isReached = stage.level >= threshold;
  bool isLast = size_t(index) + 1 == row.GoodOpinionLevel.size();
  // The markers of all but the last stage have a line that leads on to the next.
  Finish->SetActive(isReached && !isLast);
  UnFinish->SetActive(!isReached && !isLast);
  LastFinish->SetActive(isReached);
  LastUnFinish->SetActive(!isReached && isLast);
  TalentlevelText->node->SetActive(!isReached);
  TalentlevelText->SetText(index + 1);

  auto& level = Lookup<GoddessLevelConfig>(threshold);
  NameText->SetText(level ? Localize("Common/with_remark", Goddesses::StageName(level->Id),
                                     Utils::LevelText(level->Level + 1))
                          : "");
  Tanlent1Text->SetText("1. " + Goddesses::FirstTalentText(row, index));
  Tanlent2Text->SetText("2. " + Goddesses::SecondTalentText(row, index));
}

void FairyAttAdditionContentItem::Show(const Line& line) {
  auto& row = *line.row;
  header->node->SetActive(line.isHeader);
  gain->SetActive(!line.isHeader);
  // A header needs only the stage name. The texts below keep their old values, which is harmless
  // while gain is hidden.
  if (line.isHeader) return header->SetText(Goddesses::StageName(row.Id));
  LevelText->SetText(Utils::LevelText(row.Level));
  AttNameText->SetText(Goddesses::AttributeName(row.AttributeType));
  // Values below 1 are shares: 0.05 goes through ToPercentage, while 30 is shown as +30.
  AttValueText->SetText(row.AttributeValue >= 1
                            ? Format("+{0}", row.AttributeValue)
                            : "+" + FloatExtensions::ToPercentage(row.AttributeValue));
  reachedMark->SetActive(line.isReached);
  for (Text* text : {LevelText.Get(), AttNameText.Get(), AttValueText.Get()})
    text->SetColor(Color::Hex(line.isReached ? 0xFDF9BC : 0xCDD6FB));
}

void FairyAdditionUIView::OnStart() {
  constexpr int32_t kLevelsAStage = 20;
  int32_t favour = Goddesses::Stored().DetailOf(FairyId)->Level;
  auto goddess = Lookup<GoddessConfig>(FairyId);
  size_t stageCount = goddess ? goddess->GoodOpinionLevel.size() : 0;
  // The entries are all alike; a card tells its stage by the index that Show receives. Without a
  // config row the list is empty.
  stages.Show(std::vector<FairyAdditionItem::Stage>(stageCount, {goddess, favour}));

  auto& table = ConfigManager::Instance().GetList<GoddessLevelConfig>();
  std::vector<FairyAttAdditionContentItem::Line> lines;
  // Position 0 gets no line. With a favour of 5, positions 1 to 5 are marked as reached.
  for (int32_t position = 1; size_t(position) < table.size(); ++position) {
    auto& row = table[size_t(position)];
    // Positions 1, 21, 41 and so on open a stage, so the header goes in just before the level's
    // own line.
    if (position % kLevelsAStage == 1) lines.push_back({row, true, false});
    lines.push_back({row, false, position <= favour});
  }
  levels.Show(lines);
}
