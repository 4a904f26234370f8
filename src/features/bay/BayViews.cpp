#include "features/bay/BayViews.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/ResCollectionManager.h"
#include "engine/base/Acting.h"
#include "features/bay/BayCommon.h"
#include "features/bay/ShanGuItemDetailUIView.h"
#include "features/bay/ShanGuLogUIView.h"
#include "features/bay/ShanGuSnatchUIView.h"
#include "features/bay/ShanGuStaffUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/Lasting.h"
#include "foundation/config/Props.h"
#include "net/commands/Bay.h"
#include "records/modes/BayRules.h"
#include "ui/OpenScreen.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/RewardUIView.h"
#include "ui/common/Toast.h"
#include "ui/support/AwaitedReply.h"

SCREEN_SOURCE(ShanGuUI)
SCREEN_SOURCE(ShanGuOtherUI)
SCREEN_SOURCE(ShanGuRewardUI)

namespace {

// Goes on when the bay is closed, so that the player still sees what the sailors have brought.
RoutineHandle claimOfGains;
Map<int32_t, int64_t> gainsToShow;  // those of the pop-up, which may still wait
const Lasting lastingClaim{claimOfGains, gainsToShow};

Routine ClaimGains(Ptr<ResCollectionData> bay, Cause cause) {
  Map<int32_t, int64_t> gains;
  for (auto& gain : bay->CollectedResources) {
    gains[gain->ResAssertId] += gain->ResCount;
    EventManager::PushEventSnatchComplete(gain, "home");
  }
  if (gains.empty()) co_return;
  AwaitedReply<List<Ptr<CollectedResource>>> reply;
  {
    Acting acting(cause);
    Commands::GetCollectRewards(reply.OnData(), reply.OnError());
  }
  co_await reply.Ended();
  if (!reply.Succeeded()) co_return;
  // Gains keep coming while the player is away, so one pop-up shows them together.
  auto& screens = UIManager::Instance();
  if (!screens.Has<ShanGuRewardUIContext>()) gainsToShow.clear();
  for (auto& [itemId, count] : gains) gainsToShow[itemId] += count;
  screens.Close<ShanGuRewardUIContext>();
  Acting acting(reply.Why());
  screens.Open<ShanGuRewardUIContext>(gainsToShow);
}

}  // namespace

void BayView::OnStart() {
  StaffBtn->OnClick(OpenScreen<ShanGuStaffUIContext>);
  SnatchBtn->OnClick(OpenScreen<ShanGuSnatchUIContext>);
  CloseBtn->OnClick([this] { Close(); });
  AddGlobalEvent(GameEventDef::EVENT_STAFF_COUNT_CHANGE, [this] { ShowSailors(); });
  ShowSailors();
  Bay::FollowBay(*this, [this] { Reload(); });
}

void BayView::ShowSailors() {
  auto own = ResCollectionManager::GetSelfResCollectionData();
  Bay::ShowSailorCounts(*AllCountText, *FreeCountText);
  FreeObject->SetActive(own && BayRules::IdleSailors(*own) > 0);
}

void BayView::ShowNodes(const ResCollectionData& bay) {
  for (int32_t slot = 0; slot < BayRules::kSlotCount; ++slot)
    listItems[slot]->updateData(bay.Collections.Get(slot));
}

void ShanGuUIView::OnStart() {
  CloseBtn->OnClick([] { EventManager::PushEventClickBackHome("treasure_hunt"); });
  StaffBtn->OnClick([] { EventManager::PushEventWithCommon("treasure_hunt_sailor"); });
  SnatchBtn->OnClick([] { EventManager::PushEventWithCommon("treasure_hunt_snatch_list"); });
  LogBtn->OnClick(OpenScreen<ShanGuLogUIContext>);
  RefreshBtn->OnClick([this] { RefreshNodes(); });
  refreshPrice->ShowCost(Props::Gems, BayRules::GemsForRefresh());
  // The bay as it was last seen stands in until the reply.
  if (auto own = ResCollectionManager::GetSelfResCollectionData()) ShowNodes(*own);
  BayView::OnStart();
}

void ShanGuUIView::Reload() {
  ResCollectionManager::GetResCollectionDataByPlayerId(
      Bay::OwnId(), WhileOpen([this](const Ptr<ResCollectionData>& bay) {
        ShowSailors();
        if (!claimOfGains.Running())
          claimOfGains =
              Routines::Start(UIManager::Instance().UIBinder.Get(), ClaimGains(bay, Cause{this}));
        ShowNodes(*bay);
      }));
}

void ShanGuUIView::ShowSailors() {
  BayView::ShowSailors();
  if (auto own = ResCollectionManager::GetSelfResCollectionData())
    Events.Raise(Territory_Bay_Free_Event, BayRules::IdleSailors(*own));
}

void ShanGuUIView::RefreshNodes() {
  auto onReply = [](const Ptr<ResCollectionData>& bay) {
    if (bay) Toast::Show("Common/refresh_success");
  };
  AskUnlessSilenced({.saveKey = "BayRefresh",
                     .content = Localize("Bay/refresh_question"),
                     .title = Localize("Bay/refresh_title"),
                     .confirm = Localize("Bay/refresh"),
                     .costId = Props::Gems,
                     .cost = BayRules::GemsForRefresh(),
                     .onConfirm = [onReply] { Commands::GemRefreshCollections(onReply); }});
}

void ShanGuUIView::AdRefresh() { Commands::AdRefreshCollections(); }

void ShanGuOtherUIView::OnShow(std::string owner) {
  ownerId = std::move(owner);
  UIManager::Instance().Close<ShanGuSnatchUIContext>();
}

void ShanGuOtherUIView::OnStart() {
  // The own bay, which lies below, loads the player's sailors; its reply may be the later one.
  AddGlobalEvent(Territory_Bay_Free_Event, [this] { ShowSailors(); });
  AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, Props::SeaFrog),
                 [this] { ShowSailors(); });
  BayView::OnStart();
  UIManager::Instance().Close<ShanGuStaffUIContext>();
  UIManager::Instance().Close<ShanGuItemDetailUIContext>();
}

void ShanGuOtherUIView::OnHide() {
  // The own bay is gone when all screens are being closed, and then no list may stay behind. A
  // raider is looked up from the log, which still lies below.
  auto& screens = UIManager::Instance();
  if (screens.Has<ShanGuUIContext>() && !screens.Has<ShanGuLogUIContext>())
    screens.Open<ShanGuSnatchUIContext>();
}

void ShanGuOtherUIView::updateUIWithOwnId(std::string owner) {
  ownerId = std::move(owner);
  TitleText->SetText("");
  for (auto& item : listItems) item->hideUI();
  Reload();
}

void ShanGuOtherUIView::Reload() {
  if (ownerId.empty()) return;
  ResCollectionManager::GetResCollectionDataByPlayerId(
      ownerId, WhileOpen([this, asked = ownerId](const Ptr<ResCollectionData>& bay) {
        if (asked != ownerId) return;
        ShowSailors();
        TitleText->SetText(Texts::Literal(bay->OwnerName));
        ShowNodes(*bay);
      }));
}

void ShanGuOtherUIView::ShowSailors() {
  BayView::ShowSailors();
  auto own = ResCollectionManager::GetSelfResCollectionData();
  int64_t frogs = DataManager::Instance().GetPropsCount(Props::SeaFrog);
  StaffTipsMask->SetActive(own && BayRules::CanAffordSailor(*own, frogs));
}

void ShanGuRewardUIView::OnStart() {
  PropObject->node->SetActive(false);
  for (auto& [itemId, count] : props) PropObject->AddTo(RewardPropsRoot)->ShowItem(itemId, count);
  RewardPropsRoot->Parent()->SetSize(1, RewardPropsRoot->Size().y);
  hint->SetText(Localize("Common/tap_to_close"));
}
