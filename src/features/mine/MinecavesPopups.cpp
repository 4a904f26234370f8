#include "features/mine/MinecavesPopups.h"

#include "features/souls/Souls.h"
#include "foundation/config/Props.h"
#include "foundation/config/TreasureMine.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "records/Lookup.h"
#include "ui/widgets/OwnedText.h"

COMPONENT_SOURCE(MinecavesDetailAttrItem)
SCREEN_SOURCE(MinecavesInfoDetailUI)
SCREEN_SOURCE(FuyunConfirmDialogUI)
SCREEN_SOURCE(MinecavesAttributeDetailUI)

void MinecavesDetailAttrItem::SetData(TreasureData::TreasurePart& part, size_t place) {
  bool isOpen = place < part.Attribute.size();
  txtValue->SetColor(GetValue<Color>(isOpen ? "color_0" : "color_1"));
  if (isOpen) {
    txtName->SetText(Souls::AttributeName(part.Attribute[place]->AType));
    txtValue->SetText(Mine::AttributeValueText(*part.Attribute[place]));
  } else if (auto& slot = part.GetConfig(); slot && place < slot->UnlockLevel.size()) {
    txtName->SetText(Localize("Common/random_attribute"));
    txtValue->SetText(Localize("Mine/unlock_level", slot->UnlockLevel[place]));
  } else {
    node->SetActive(false);
  }
}

void MinecavesInfoDetailUIView::OnStart() {
  if (!part) return Close();
  Mine::ShowPartIcon(*part, imgIcon, imgBorder);
  txtPartName->SetText(Mine::SlotName(part->ConfigId));
  txtName->SetText(Mine::PartName(*part));
  Souls::PaintByQuality(txtName, part->Quality);
  txtLevel->SetText(Utils::LevelText(part->Level));
  for (size_t i = 0; Node* row = attributes->Child(Format("item_{0}", i)); ++i)
    row->Get<MinecavesDetailAttrItem>()->SetData(*part, i);
}

void FuyunConfirmDialogUIView::OnStart() {
  ShowOwned(Countext, Props::RuneDust);
  Desc->SetText(ItemDescriptionOf(Props::RuneDust));
  Confirm->OnClick([this] { Reply(true); });
  CancelBtn->OnClick([this] { Reply(false); });
}

void FuyunConfirmDialogUIView::Reply(bool isConfirmed) {
  auto answer = ActionCallback;
  Close();
  if (answer) answer(isConfirmed);
}

void MinecavesAttributeDetailUIView::OnStart() {
  std::vector<AttributeOverview::SkillLine> lines;
  for (auto& skill : Mine::Owned().TreasureSkillData) {
    auto& row = Lookup<TreasureSkillConfig>(skill->SkillId);
    if (!row) continue;
    std::string effect = Format(Utils::TextOf("TreasureSkill", row->Id, "_treasure_skill_desc"),
                                FloatExtensions::ToPercentage(row->EffectAt(skill->Level)));
    lines.push_back({Mine::SkillName(row->Id), effect, skill->Level});
  }
  overview->Show(Mine::Owned().AttributeInfo, lines);
}
