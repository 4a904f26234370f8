/*
 * Shows the bays that can be raided, in two lists, and lets the player ask for another offer.
 * Reload and Refresh use different commands, but both end in ShowOffer, which drops replies older
 * than the one on screen. The end of the cooldown is kept in DeviceChoices rather than in the
 * view, so closing the screen doesn't reset it.
 */
#include "features/bay/ShanGuSnatchUIView.h"

#include <algorithm>

#include "data/DeviceChoices.h"
#include "data/EventManager.h"
#include "features/bay/BayCommon.h"
#include "features/bay/BayViews.h"
#include "foundation/utils/Times.h"
#include "net/commands/Bay.h"
#include "records/modes/BayRules.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(ShanGuSnatchPackItem)
COMPONENT_SOURCE(ShanGuSnatchListItem)
SCREEN_SOURCE(ShanGuSnatchUI)

namespace {

int64_t SecondsUntilRefresh() {
  return BayRules::CooldownLeft(DeviceChoices::Current().CollectableRefreshEndTime,
                                Bay::LocalSeconds());
}

void StartRefreshCooldown() {
  DeviceChoices::Change([](DeviceChoices& choices) {
    choices.CollectableRefreshEndTime = Bay::LocalSeconds() + BayRules::kRefreshCooldownSeconds;
  });
}

}  // namespace

void ShanGuSnatchPackItem::Show(const Ptr<CollectionData>& slot) { Bay::ShowCargo(*cell, *slot); }

void ShanGuSnatchListItem::OnCreate() {
  GoBtn->OnClick([this] {
    if (UIManager::Instance().Has<ShanGuOtherUIContext>())
      EventManager::PushEventWithCommon("treasure_hunt_other_bay");
    Bay::GoToBay(ownerId);
  });
}

void ShanGuSnatchListItem::Show(const Ptr<ResCollectionData>& bay, int32_t index) {
  ownerId = bay->OwnerId;
  RoleName->SetText(Texts::Literal(bay->OwnerName));
  AvatarUI->SetRoleId(bay->OwnerId);
  AvatarUI->ShowFace(*bay);
  if (!guideName.empty()) GoBtn->node->SetName(guideName + std::to_string(index));

  std::vector<Ptr<CollectionData>> slots;
  for (int32_t slot = 0; slot < BayRules::kSlotCount; ++slot)
    slots.push_back(bay->Collections.Get(slot));
  PackContent.ShowInOrder(slots);
  CollectingTipss->SetActive(std::ranges::any_of(PackContent.Records(), [](auto& slot) {
    return !slot->IsFinish && BayRules::IsEngaged(*slot, Bay::OwnId());
  }));
}

void ShanGuSnatchUIView::OnStart() {
  RefreshBtn->OnClick([this] { Refresh(); });
  ShowCooldown();
  Bay::FollowBay(*this, [this] { Reload(); });
}

void ShanGuSnatchUIView::Reload() {
  Commands::GetResourceSnatchList(
      WhileOpen([this, request = ++lastRequest](const Ptr<ResourceSnatchList>& offer) {
        ShowOffer(offer, request);
      }));
}

void ShanGuSnatchUIView::Refresh() {
  if (SecondsUntilRefresh() > 0) return Toast::Show("Bay/cannot_refresh");
  auto show = WhileOpen([this](const Ptr<ResourceSnatchList>& offer) {
    Toast::Show("Common/refresh_success");
    // A refresh gets its number only when its reply arrives, so it outranks every reload sent
    // before that moment.
    ShowOffer(offer, ++lastRequest);
  });
  // This outer callback isn't wrapped in WhileOpen: the cooldown has to start even if the screen
  // was closed before the reply came.
  Commands::RefreshResourceSnatchList([show](const Ptr<ResourceSnatchList>& offer) mutable {
    StartRefreshCooldown();
    show(offer);
  });
}

void ShanGuSnatchUIView::ShowOffer(const Ptr<ResourceSnatchList>& offer, int32_t request) {
  if (!offer || request < shownRequest) return;
  shownRequest = request;
  nearby.Show(offer->NearByRes);
  enemies.Show(offer->EnemyRes);
  nearbyTitle->SetActive(!offer->NearByRes.empty());
  enemiesTitle->SetActive(!offer->EnemyRes.empty());
  emptyTips->SetActive(offer->NearByRes.empty() && offer->EnemyRes.empty());
}

void ShanGuSnatchUIView::ShowCooldown() {
  int64_t seconds = SecondsUntilRefresh();
  // This runs every frame, so the widgets are touched only when the number of seconds changes. As
  // shownCooldown starts at -1, the first call draws even a cooldown of 0.
  if (std::exchange(shownCooldown, seconds) == seconds) return;
  RefreshBtn->SetInteractable(seconds == 0);
  RefreshTimeText->node->SetActive(seconds > 0);
  RefreshTimeText->SetText(Utils::TimeToString(seconds));
}
