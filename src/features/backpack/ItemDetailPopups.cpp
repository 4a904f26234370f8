#include "features/backpack/ItemDetailPopups.h"

#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Equipment.h"

using Utils::TextOf;

SCREEN_ARGUMENTS(BackpackItemDetailPopupUI)
SCREEN_ARGUMENTS(RuneStoreItemDetailPopupUI)

void BackpackItemDetailPopupUIView::OnShow(ItemOrDragon row, Ref<Node> tapped, int64_t count) {
  PointAt(tapped);
  auto* item = std::get_if<Ptr<PropsConfig>>(&row);
  auto* dragon = std::get_if<Ptr<DragonGenieConfig>>(&row);
  if (item && *item)
    Show(**item, count);
  else if (dragon && *dragon)
    Show(**dragon);
  else
    Close();
}

void BackpackItemDetailPopupUIView::Show(const PropsConfig& item, int64_t count) {
  cell->Init(CellContent{.icon = item.Icon, .border = item.Border, .itemId = item.Id});
  TitleText->SetText(TextOf("ItemAttributes", item.Id, "_items_attribute_name"));
  TitleText->SetColor(Utils::ToColor(item.TxtColor));
  AmountText->SetText(Format(Texts::Get("Common", "quantity"), count));
  AmountText->node->SetActive(count != 0);
  DescriptionText->SetText(TextOf("ItemAttributes", item.Id, "_items_attribute_desc"));
}

void BackpackItemDetailPopupUIView::Show(const DragonGenieConfig& dragon) {
  cell->Init(CellContent{.icon = dragon.Icon, .border = dragon.QualityIconBackground});
  TitleText->SetText(TextOf("DragonGenie", dragon.Id, "_dragon_genie_name"));
  AmountText->node->SetActive(false);
  DescriptionText->SetText(Format(Texts::Get("Common", "battle_skills") +
                                      TextOf("DragonGenie", dragon.Id, "_dragon_genie_skill_desc"),
                                  FloatExtensions::ToPercentage(dragon.SkillAttackInit),
                                  FloatExtensions::ToPercentage(dragon.SkillAttackInit2)));
}

SCREEN_ARGUMENTS(EquipmentItemDetailPopupUI)

void EquipmentItemDetailPopupUIView::OnShow(Ptr<EquipmentData> piece, Ref<Node> tapped) {
  PointAt(tapped);
  if (piece)
    info->Show(piece);
  else
    Close();
}

SCREEN_ARGUMENTS(BackpackGenieItemUI)

void BackpackGenieItemUIView::OnShow(Ptr<TalentConfig> talent, Ref<Node> tapped, int32_t level) {
  PointAt(tapped);
  if (!talent) return Close();
  level = std::max(1, level);
  auto effect = [&](size_t index) {
    auto &first = talent->BattleEffectInit, &more = talent->BattleEffectAdd;
    if (index >= first.size()) return std::string();
    float growth = index < more.size() ? more[index] * float(level - 1) : 0;
    return FloatExtensions::ToPercentage(first[index] + growth);
  };
  AmountText->SetText("Lv" + std::to_string(level));
  TitleText->SetText(TextOf("TalentConfig", talent->Id, "_talent_skill_name"));
  DescriptionText->SetText(
      Format(TextOf("TalentConfig", talent->Id, "_battle_effect_desc"), effect(0), effect(1)));
}
