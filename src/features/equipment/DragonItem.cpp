/*
 * Switches a cell between a piece and an empty slot, and plays its effects. Show and EmptySlot set
 * the same parts in opposite ways, so a cell can be reused for either; the exception is
 * selectIcon, which EmptySlot hides and Show leaves as it is.
 */
#include "features/equipment/DragonItem.h"

#include "engine/anim/Tween.h"
#include "foundation/utils/Numbers.h"
#include "records/Equipment.h"

COMPONENT_SOURCE(DragonItem)

void DragonItem::Show(const Ptr<EquipmentData>& piece) {
  if (!piece) return EmptySlot();
  for (Node* part : {icon->node, qualityBg->node, level->node}) part->SetActive(true);
  elementBg->node->SetActive(false);
  icon->SetSprite(piece->getIconBgQuality());
  qualityBg->SetSprite(piece->getQualityBgName());
  level->SetText(Utils::LevelText(piece->Level));
  StarCount(piece->getIconBgQualityStars());
  AnimName(piece->getAnimBgName());
}

void DragonItem::EmptySlot() {
  for (Node* part : {icon->node, qualityBg->node, level->node, selectIcon.Get()})
    part->SetActive(false);
  elementBg->node->SetActive(true);
  StarCount(0);
  AnimName("");
}

void DragonItem::StarCount(int32_t count) {
  // A count above the number of children shows them all, and 0 hides them all.
  for (int i = 0; i < Stars->ChildCount(); ++i) Stars->Child(i)->SetActive(i < count);
}

void DragonItem::AnimName(const std::string& name) {
  lightAnimator->node->SetActive(!name.empty());
  if (!name.empty()) lightAnimator->State().Play(0, name, true);
}

void DragonItem::PlayRefreshAnimation() {
  if (!node->Active()) return;
  auto flash = [this] {
    RefreshAnim->node->SetActive(true);
    RefreshAnim->State().Play(0, "Refresh", false);
  };
  // The flash starts after 0.4 + 0.2 + 0.1 = 0.7 seconds and is hidden 0.5 seconds later. The
  // scales derive from originalScale and not from the current scale, so a call in mid-motion can't
  // make the cell grow further.
  Tween::Sequence(node)
      .Wait(0.4f)
      .Then(Tween::Scale(node, 1.1f * originalScale, 0.2f))
      .Then(Tween::Scale(node, originalScale, 0.1f).OnComplete(flash))
      .Wait(0.5f)
      .OnComplete([this] { RefreshAnim->node->SetActive(false); });
}
