/*
 * Draws the dragon parts that several screens share: figure, head, bonus slots, percentages, level
 * panel and list item. Data is pushed in through the Show methods, and a slot keeps its bonus so
 * that a later tap can explain it. DragonSkillSlots works by position, pairing child i of its node
 * with bonus i, and ShowChanges builds on its Show before it sets the marks.
 */
#include "features/dragons/DragonWidgets.h"

#include "features/dragons/DragonDetailPopups.h"
#include "features/dragons/DragonTexts.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/growth/Dragon.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(DragonSkillSlot)
COMPONENT_SOURCE(DragonSkillSlots)
COMPONENT_SOURCE(DragonPercentages)
COMPONENT_SOURCE(DragonLevelPanel)
COMPONENT_SOURCE(SelectDragonItem)

void Dragons::ShowFigure(SkeletonGraphic* figure, const Ptr<DragonGenieConfig>& kind) {
  if (!kind) Assets::Forget(figure);  // a pending load would show it again
  figure->node->SetActive(bool(kind));
  if (kind) Utils::LoadSkeleton(figure, kind->SkeletonName, "idle");
}

void Dragons::ShowHead(Image* icon, Image* frame, const Ptr<DragonGenieConfig>& kind) {
  icon->node->SetActive(bool(kind));
  if (kind) icon->SetSprite(kind->Icon);
  frame->SetSprite(kind ? kind->QualityIconBackground : "bg_border_empty");
}

void DragonSkillSlot::OnCreate() {
  // The listener sits on the SkillContainer element, which IsEmpty hides, so an empty slot offers
  // nothing to tap.
  ClickListener->OnClick([this] { OpenBubble(); });
}

void DragonSkillSlot::Show(const Ptr<GenieBonus>& shown) {
  // Stored even when null, so that a slot which has been emptied does not keep its former bonus
  // for OpenBubble.
  bonus = shown;
  auto row = bonus ? Lookup<DragonAttributeEntryConfig>(bonus->Id) : nullptr;
  // A bonus whose id has no config row is drawn like a missing one.
  if (!row) return IsEmpty();
  std::string level = Utils::LevelText(bonus->Level);
  // The quality selects a pair of sprites from the row: quality 2 takes Quality2Background with
  // Quality2BonusIcon.
  switch (bonus->Quality) {
    case 1: return SetData(row->Quality1Background, row->Quality1BonusIcon, level);
    case 2: return SetData(row->Quality2Background, row->Quality2BonusIcon, level);
    case 3: return SetData(row->Quality3Background, row->Quality3BonusIcon, level);
  }
}

void DragonSkillSlot::SetData(const std::string& bg, const std::string& icon,
                              const std::string& lvText) {
  SkillContainer->SetActive(true);
  SkillBackground->SetSprite(bg);
  SkillIcon->SetSprite(icon);
  LvText->SetText(lvText);
}

void DragonSkillSlot::OpenBubble() {
  auto row = bonus ? Lookup<DragonAttributeEntryConfig>(bonus->Id) : nullptr;
  if (!row) return;
  UIManager::Instance().Open<DargonSkillDetailPopupUIContext>(
      Ref<Node>(node), Dragons::EntryName(*row), Dragons::EntryText(*row, bonus->Value),
      bonus->Level);
}

void DragonSkillSlots::Show(const List<Ptr<GenieBonus>>& bonuses) {
  // The children set the number of slots. With five children and three bonuses, the last two get
  // null and are emptied; a bonus beyond the fifth would not be drawn.
  for (int i = 0; i < node->ChildCount(); ++i) {
    auto bonus = Utils::TryGetValue(bonuses, i);
    // With hidesEmpty set, a slot without a bonus disappears; otherwise it stays as an empty
    // frame.
    node->Child(i)->SetActive(bonus || !hidesEmpty);
    node->Child(i)->Get<DragonSkillSlot>()->Show(bonus);
  }
}

void DragonSkillSlots::ShowChanges(const List<Ptr<GenieBonus>>& before,
                                   const List<Ptr<GenieBonus>>& now) {
  Show(now);
  for (int i = 0; i < node->ChildCount(); ++i) {
    // Old and new entries are compared by position, not by id, so both lists must keep their
    // entries in the same order.
    auto old = Utils::TryGetValue(before, i), bonus = Utils::TryGetValue(now, i);
    auto* slot = node->Child(i)->Get<DragonSkillSlot>();
    // Going from no entry to one marks it as new, and going from level 2 to 3 marks it as raised.
    // An unchanged level clears both marks, which matters when slots are reused.
    slot->NewIcon->SetActive(bonus && !old);
    slot->UpIcon->SetActive(bonus && old && old->Level < bonus->Level);
  }
}

void DragonPercentages::Show(const DragonDetail& dragon, float share) {
  // The share scales each bonus before it is formatted: a bonus of 0.2 with a share of 0.5 is
  // shown as 0.1, that is, ten percent.
  attack->SetText(Dragons::GainText(share * dragon.AttackBonus));
  life->SetText(Dragons::GainText(share * dragon.HpBonus));
  defence->SetText(Dragons::GainText(share * dragon.DefenseBonus));
}

void DragonPercentages::ShowAlike(float fraction) {
  for (auto& text : {attack, life, defence}) text->SetText(Dragons::GainText(fraction));
}

void DragonLevelPanel::Show(DragonDetail& dragon) {
  Name->SetText(Dragons::NameOf(dragon.ConfigId));
  LevelText->SetText(Utils::LevelText(dragon.Level));
  StarImages->Stars(dragon.Star);
  if (auto& kind = dragon.GetConfig()) LevelBackground->SetSprite(kind->QualityBanner);
}

void SelectDragonItem::Show(const Ptr<DragonDetail>& dragon, int32_t index) {
  // The index counts from 0 and the node names from 1, so the first item is "SelectDragonItem1".
  node->SetName("SelectDragonItem" + std::to_string(index + 1));
  Dragons::ShowHead(DragonIcon, DragonLevelBg, dragon->GetConfig());
  DragonStars->Stars(dragon->Star);
  // A dragon without stars hides the label instead of showing a zero.
  StarText->node->SetActive(dragon->Star > 0);
  StarText->SetText(Localize("Dragon/star_label", dragon->Star));
}
