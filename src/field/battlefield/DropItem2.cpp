#include "field/battlefield/DropItem2.h"

#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/ui/Button.h"
#include "foundation/utils/Delays.h"

COMPONENT_SOURCE(DropItem)
COMPONENT_SOURCE(DropItem2)

void DropItemBase::NotifyClick() {
  if (clickListener) clickListener(EquipmentId);
}

void DropItem::OnStart() {
  if (auto* button = node->Get<Button>()) button->OnClick([this] { NotifyClick(); });
  Shadow->SetLocalScale(0);
  Tween::Scale(Shadow.Get(), 1, 0.7f);
  Utils::DelayInvoke(this, 0.5f, [this] { showBackground(); });
}

void DropItem2::ShowItem() {
  for (Node* part : {icon->node, Background->node, Shadow.Get()}) part->SetActive(true);
  showBackground();
}

void DropItem2::HideItem() {
  for (Node* part : {icon->node, Background->node, Shadow.Get(), better.Get()})
    part->SetActive(false);
}

void DropItem2::BurstIntoCoins(Vec3 coinEntry, Vec3 expEntry, std::function<void()> onEnd) {
  HideItem();
  ExpCollect->BoombToCollectCurrency(10, expEntry);
  CoinCollect->BoombToCollectCurrency(10, coinEntry, std::move(onEnd));
}

void DropItem2::ShowDestroyAnim() {
  HideItem();
  DestroyAnim->node->SetActive(true);
  Skeleton& effect = DestroyAnim->State();
  effect.ClearAll();
  effect.Play(0, "selllv3", false);
  effect.onComplete.Add([this](auto&) { node->Destroy(); });
}

void DropItem2::OnPointerClick(PointerEvent&) {
  if (Time::Game() < nextClickTime) return;
  nextClickTime = Time::Game() + 1;
  NotifyClick();
}
