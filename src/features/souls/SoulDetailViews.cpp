/*
 * Fills the detail screens: one lists the total attributes and skills, the others describe a
 * single part. The screen for a part with a skill builds on the plain one, first filling the
 * shared fields and then adding a line for each skill level.
 */
#include "features/souls/SoulDetailViews.h"

#include <algorithm>

#include "foundation/config/Dragons.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"

SCREEN_SOURCE(DsAttributeDetailUI)
COMPONENT_SOURCE(DsAttributeUnlockItem)
SCREEN_SOURCE(DsMiniItemAttributeDetailUI)
SCREEN_SOURCE(DsItemAttributeDetailUI)

namespace {

constexpr size_t kAttributesOfAPart = 4;
constexpr int32_t kSoulSkillLevels = 4;

}  // namespace

void DsAttributeDetailUIView::OnStart() {
  std::vector<AttributeOverview::SkillLine> lines;
  for (auto& skill : Souls::Owned().DragonSoulSkillData)
    if (auto& row = Lookup<DragonSoulSkillConfig>(skill->SkillId))
      lines.push_back(
          {Souls::SkillName(row->Id), Souls::SkillEffect(*row, skill->Level), skill->Level});
  overview->Show(Souls::Owned().AttributeInfo, lines);
}

// With two attributes and four unlock levels, places 0 and 1 show values, while 2 and 3 show the
// level that will disclose them. A place beyond both lists hides its row.
void DsAttributeUnlockItem::Show(DragonSoulItemData& part, size_t place) {
  if (place < part.Attribute.size()) {
    AttributeNameText->SetText(Souls::AttributeName(part.Attribute[place]->AType));
    AttributeValueText->SetText(Souls::AttributeValueText(*part.Attribute[place]));
  } else if (auto& row = part.GetConfig(); row && place < row->UnlockLevel.size()) {
    AttributeNameText->SetText(Localize("Common/undisclosed"));
    AttributeValueText->SetText(Localize("Souls/unlock_level", row->UnlockLevel[place]));
    AttributeValueText->SetFont("vale-text");
    // Takes the name's colour, so that a locked row reads as one.
    AttributeValueText->SetColor(AttributeNameText->GetColor());
  } else {
    node->SetActive(false);
  }
}

void DsMiniItemAttributeDetailUIView::OnStart() {
  if (!part) return;
  Souls::ShowPartIcon(*part, Icon, IconBg);
  NameText->SetText(Souls::PartName(*part));
  QualityText->SetText(Souls::QualityName(part->Quality));
  for (Text* text : {NameText.Get(), QualityText.Get()}) Souls::PaintByQuality(text, part->Quality);
  LvText->SetText(Utils::LevelText(part->Level));
  for (size_t i = 0; i < kAttributesOfAPart; ++i)
    node->Find(Format("DsAttributeUnlockItem{0}", i))->Get<DsAttributeUnlockItem>()->Show(*part, i);
}

void DsItemAttributeDetailUIView::OnStart() {
  DsMiniItemAttributeDetailUIView::OnStart();
  // The base method returns early without a part, so the part has to be tested again here.
  auto skill = part ? part->GetDragonSoulSkillConfig() : nullptr;
  skillLevels->SetActive(bool(skill));
  if (!skill) return;
  skillIcon->SetSprite(skill->Icon);
  // The level comes from the player's record of the skill, not from the part on show.
  int32_t reached = Souls::Owned().SkillLevel(skill->Id);
  // Levels count from 1 but the text nodes from 0, so level 1 fills MainSoulText0. With level 2
  // reached, the first two lines are coloured and the other two keep their own colour.
  for (int32_t level = 1; level <= kSoulSkillLevels; ++level) {
    auto* line = skillLevels->Find(Format("MainSoulText{0}", level - 1))->Get<Text>();
    line->SetText(Localize("Common/tagged", Souls::SkillName(skill->Id),
                           Localize("Common/with_remark", Souls::SkillEffect(*skill, level),
                                    Utils::ProgressText(reached, level))));
    if (level <= reached) line->SetColor(GetValue<Color>("reached"));
  }
}
