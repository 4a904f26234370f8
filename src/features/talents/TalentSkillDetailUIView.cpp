#include "features/talents/TalentSkillDetailUIView.h"

#include "data/TalentData.h"
#include "features/talents/Talents.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(TalentSkillDetailItem)
SCREEN_SOURCE(TalentSkillDetailUI)

void TalentSkillDetailItem::Show(const Line& line) {
  text1->SetText(line.title);
  text2->SetText(line.requirement);
  text2->SetColor(Color::Hex(line.isMet ? 0x86D646 : 0xFFFBD5));
  text3->SetText(line.effect);
}

void TalentSkillDetailUIView::OnShow(int32_t talentId, int32_t collectionId) {
  if (auto& talent = Lookup<TalentConfig>(talentId)) return ShowSkill(*talent);
  auto collection = Lookup<TalentCollectionConfig>(collectionId);
  if (!collection) return Close();
  Shows(GameEventDef::EVENT_TALENT_UPGRADE, [this, collection] { ShowCollection(*collection); });
}

void TalentSkillDetailUIView::ShowCollection(const TalentCollectionConfig& row) {
  std::string name = Talents::CollectionNameOf(row.Id);
  TitleText->SetText(name);
  auto members = int32_t(row.CollectionIds.size());
  std::vector<TalentSkillDetailItem::Line> lines;
  int32_t level = 0;
  for (int32_t needed : row.MinTalentLevels) {
    ++level;
    int32_t reached = GetTalents().CountAtLevel(row.CollectionIds, needed);
    float bonus = Talents::GetPromisedBonus(row, level);
    lines.push_back(
        {.title = Utils::LevelText(name, level),
         .requirement = level == 1 ? Localize("Common/fairy_collection_des", reached, members)
                                   : Localize("Common/fairy_group_des", needed, reached, members),
         .effect = Localize("Common/labelled", Localize("Common/bonus_info"),
                            Talents::DescribeBonus(row, bonus)),
         .isMet = reached >= members});
  }
  ListContent.Show(lines);
}

void TalentSkillDetailUIView::ShowSkill(const TalentConfig& row) {
  TitleText->SetText(Localize("Common/details"));
  std::vector<TalentSkillDetailItem::Line> lines;
  for (int32_t level = 1; level <= row.MaxLevel; ++level) {
    int32_t needed = (level - 1) * kTalentLevelsPerSkillLevel;
    lines.push_back({.title = Utils::LevelText(Talents::SkillNameOf(row.Id), level),
                     .requirement = level == 1 ? Localize("Common/fairy_collect_des")
                                               : Localize("Common/fairy_level_buff_des", needed),
                     .effect = Talents::DescribeSkill(row, GetBattleEffect(row, 0, level),
                                                      GetBattleEffect(row, 1, level))});
  }
  ListContent.Show(lines);
}
