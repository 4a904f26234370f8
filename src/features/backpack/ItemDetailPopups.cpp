/*
 * Fills the popups that explain an item, a dragon, an inscription, a piece of equipment or a
 * talent. An OnShow first passes the tapped node to PointAt, then fills in the texts, or closes
 * the popup when its row is null. OnStart places the box afterwards, when its content is known.
 * ItemDetailPopup chooses the texts by the kind of row and leaves the icon to ShowIcon in its
 * subclasses.
 */
#include "features/backpack/ItemDetailPopups.h"

#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "features/runes/RuneCells.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Items.h"
#include "foundation/config/Runes.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "records/Equipment.h"

SCREEN_SOURCE(BackpackItemDetailPopupUI)
SCREEN_SOURCE(RuneStoreItemDetailPopupUI)
SCREEN_SOURCE(EquipmentItemDetailPopupUI)
SCREEN_SOURCE(BackpackGenieItemUI)

using Utils::TextOf;

void ItemDetailPopup::OnShow(Subject row, Ref<Node> tapped, Quantity quantity) {
  PointAt(tapped);
  int64_t count = 0;
  // A number is taken as it is and a text is parsed, so "12" gives 12. A text that can't be parsed
  // gives 0, which hides the amount later.
  if (auto* number = std::get_if<int64_t>(&quantity))
    count = *number;
  else if (!Utf8::ParseNumber(std::get<std::string>(quantity), count))
    count = 0;

  // get_if gives null for another kind of row, so at most one of these is set. The checks below
  // test the pointer and then the row it points to, as the row itself may be null.
  auto* item = std::get_if<Ptr<PropsConfig>>(&row);
  auto* dragon = std::get_if<Ptr<DragonGenieConfig>>(&row);
  auto* inscription = std::get_if<Ptr<InscriptConfig>>(&row);
  if (item && *item)
    ShowItem(**item, count);
  else if (dragon && *dragon)
    ShowDragon(**dragon);
  else if (inscription && *inscription)
    ShowInscription(**inscription);
  else
    Close();
}

void ItemDetailPopup::ShowItem(const PropsConfig& item, int64_t count) {
  ShowIcon(item.Icon, item.Border, &item);
  TitleText->SetText(ItemNameOf(item.Id));
  TitleText->SetColor(Utils::ToColor(item.TxtColor));
  AmountText->SetText(Localize("Common/quantity", Utils::NumberToString(count)));
  AmountText->node->SetActive(count != 0);
  DescriptionText->SetText(ItemDescriptionOf(item.Id));
}

void ItemDetailPopup::ShowDragon(const DragonGenieConfig& dragon) {
  ShowIcon(dragon.Icon, dragon.QualityIconBackground, nullptr);
  TitleText->SetText(TextOf("DragonGenie", dragon.Id, "_dragon_genie_name"));
  AmountText->node->SetActive(false);
  // The skill's text is a pattern that receives the two initial attack values as percentages.
  auto skill = Format(TextOf("DragonGenie", dragon.Id, "_dragon_genie_skill_desc"),
                      FloatExtensions::ToPercentage(dragon.SkillAttackInit),
                      FloatExtensions::ToPercentage(dragon.SkillAttackInit2));
  DescriptionText->SetText(
      Localize("Common/on_one_line", Texts::Get("Common", "battle_skills"), skill));
}

// The amount line carries the bonus here, not a quantity. The description is looked up by
// InlayType instead of Id, so inscriptions of one type share the same text.
void ItemDetailPopup::ShowInscription(const InscriptConfig& inscription) {
  ShowIcon(inscription.Icon, inscription.Border, nullptr);
  TitleText->SetText(TextOf("InscriptConfig", inscription.Id, "_inscript_name"));
  AmountText->SetText(InscriptionBonus(inscription));
  DescriptionText->SetText(TextOf("InscriptConfig", inscription.InlayType, "_inscript_fit_desc"));
}

void BackpackItemDetailPopupUIView::ShowIcon(const std::string& icon, const std::string& border,
                                             const PropsConfig* item) {
  // Dragons and inscriptions pass 0 as the item id, so their own ids can't be taken for an item's.
  cell->Show(CellContent{.icon = icon, .border = border, .itemId = item ? item->Id : 0});
}

void RuneStoreItemDetailPopupUIView::ShowIcon(const std::string& icon, const std::string&,
                                              const PropsConfig* item) {
  Icon->SetSprite(icon);
  // The mark is set both ways and stays off for dragons and inscriptions, which come without an
  // item.
  FragmentIcon->SetActive(item && item->IsFragment == 1);
}

void EquipmentItemDetailPopupUIView::OnShow(Ptr<EquipmentData> piece, Ref<Node> tapped) {
  PointAt(tapped);
  if (piece)
    info->Show(piece);
  else
    Close();
}

// Computes a talent's values for its level as the initial value plus the growth for each level
// above the first. With 0.1 at first and 0.02 per level, level 4 gives 0.1 + 0.02 * 3 = 0.16. A
// level below 1 counts as 1.
void BackpackGenieItemUIView::OnShow(Ptr<TalentConfig> talent, Ref<Node> tapped, int32_t level) {
  PointAt(tapped);
  if (!talent) return Close();
  level = std::max(1, level);
  auto effect = [&](size_t index) {
    auto &first = talent->BattleEffectInit, &more = talent->BattleEffectAdd;
    // A talent with one value still passes two arguments to the description, and the second is
    // then an empty text.
    if (index >= first.size()) return std::string();
    // A value without an entry for its growth stays the same at all levels.
    float growth = index < more.size() ? more[index] * float(level - 1) : 0;
    return FloatExtensions::ToPercentage(first[index] + growth);
  };
  AmountText->SetText(Utils::LevelText(level));
  TitleText->SetText(TextOf("TalentConfig", talent->Id, "_talent_skill_name"));
  // A description has places for one or two values.
  if (talent->BattleEffectInit.empty() || talent->BattleEffectInit.size() > 2) return;
  DescriptionText->SetText(
      Format(TextOf("TalentConfig", talent->Id, "_battle_effect_desc"), effect(0), effect(1)));
}
