/*
 * Shows the player's sailors: their strength, the nodes they pull on, and the button that hires
 * another. OnStart draws the data at hand and gives Reload to Bay::FollowBay; the replies go
 * through ShowCrew, which redraws the hire button and the rows. A change in the number of SeaFrog
 * redraws the hire part alone. A row works out which side the player is on, puts that side on the
 * left, and updates its times every second.
 */
#include "features/bay/ShanGuStaffUIView.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/ResCollectionManager.h"
#include "features/bay/BayCommon.h"
#include "features/bay/ShanGuSnatchUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/Bay.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/modes/BayRules.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(ShanGuStaffListItem)
SCREEN_SOURCE(ShanGuStaffUI)
SCREEN_SOURCE(ShanGuStaffInOtherUI)

namespace {

void AnnounceHire() {
  AudioManager::Instance().PlaySound(Sound::LevelUp);
  Toast::Show("Common/purchase_success");
}

}  // namespace

void ShanGuStaffListItem::OnCreate() {
  CancalBtn->OnClick([this] { Recall(); });
  GoBtn->OnClick([this] { Bay::GoToBay(data->OwnerId); });
}

void ShanGuStaffListItem::Show(const Ptr<CollectionData>& shown) {
  data = shown;
  Bay::ShowCargo(*cell, *data);
  sides->SetActive(BayRules::IsEngaged(*data, Bay::OwnId()));
  ShowSides();
  ShowTime();
}

void ShanGuStaffListItem::ShowSides() {
  bool isLeft = BayRules::IsOnLeft(*data, Bay::OwnId());
  // A negative Direction favours the left side, so it is negated for a player standing there: -1
  // becomes 1, which shows the left arrow and the working time. At 0 both arrows and both times
  // are hidden.
  int32_t towardPlayer = isLeft ? -data->Direction : data->Direction;
  WorkingCountText->SetText(isLeft ? data->LeftStaffCount : data->RightStaffCount);
  LeftArrow->SetActive(towardPlayer > 0);
  WorkingTimeText->node->SetActive(towardPlayer > 0);
  RightArrow->SetActive(towardPlayer < 0);
  OthersTimeText->node->SetActive(towardPlayer < 0);

  const std::string& opponent = isLeft ? data->RightPlayerId : data->LeftPlayerId;
  RightObject->SetActive(!opponent.empty());
  NoneObject->SetActive(opponent.empty());
  OthersRoleText->SetText(Texts::Literal(isLeft ? data->RightPlayerName : data->LeftPlayerName));
  OtherCountText->SetText(isLeft ? data->RightStaffCount : data->LeftStaffCount);
  AvatarUI->SetRoleId(opponent);
  if (auto& looks = isLeft ? data->RightAppearance : data->LeftAppearance)
    AvatarUI->ShowFace(*looks);
}

void ShanGuStaffListItem::ShowTime() {
  // The countdown starts with the row's activation and may tick before the row has been given a
  // node.
  if (!data) return;
  std::string time = Bay::TimeLeftText(*data);
  WorkingTimeText->SetText(time);
  OthersTimeText->SetText(time);
}

Routine ShanGuStaffListItem::CountDown() {
  while (true) {
    co_await Seconds(1);
    ShowTime();
  }
}

void ShanGuStaffListItem::Recall() {
  // The reply may come after the row is gone, so the row is held by a Ref and tested before use.
  Bay::AskToRecall(this, *data, [row = Ref<ShanGuStaffListItem>(this)](auto& changed) {
    // Rows are reused, so this one may show another node by now.
    if (row && changed && changed->Id == row->data->Id) row->Show(changed);
  });
}

void ShanGuStaffUIView::OnStart() {
  BuyBtn->OnClick([this] { Hire(); });
  SnatchBtn->OnClick([] {
    UIManager::Instance().Open<ShanGuSnatchUIContext>();
    EventManager::PushEventWithCommon("treasure_hunt_snatch_list");
  });
  AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, Props::SeaFrog), [this] {
    if (auto own = ResCollectionManager::GetSelfResCollectionData()) ShowHire(*own);
  });
  // Hiring stays off until the bay's data is there, because ShowHire decides from it whether there
  // is room and what a sailor costs.
  BuyBtn->SetInteractable(false);
  if (auto own = ResCollectionManager::GetSelfResCollectionData()) ShowCrew(*own);
  Bay::FollowBay(*this, [this] { Reload(); });
}

void ShanGuStaffUIView::Reload() {
  ResCollectionManager::GetResCollectionDataByPlayerId(
      Bay::OwnId(), WhileOpen([this](const Ptr<ResCollectionData>& own) { ShowCrew(*own); }));
}

void ShanGuStaffUIView::ShowCrew(const ResCollectionData& own) {
  ShowHire(own);
  // Without a fatigue config neither the strength nor the icon's step can be worked out, so both
  // widgets keep their last look.
  if (!own.FatigueConfig.IsNone()) {
    PowerProgress->SetValue(BayRules::StrengthLeft(own));
    StaffIcon->SetSprite(
        Bay::SailorIcon(BayRules::FatigueStep(own.FatigueConfig, own.CollectFatigue)));
  }
  Bay::ShowSailorCounts(*AllWorkerText, *FreeWorkerText);
  std::vector<Ptr<CollectionData>> moving;
  // Only nodes on the move get a row. One that is finished, or held in balance with a Direction of
  // 0, is left out, and the empty tip appears if none remains.
  for (auto& each : own.CollectingResource)
    if (each->Direction != 0 && !each->IsFinish) moving.push_back(each);
  rows.Show(moving);
  EmptyTipsView->SetActive(moving.empty());
}

void ShanGuStaffUIView::ShowHire(const ResCollectionData& own) {
  int64_t frogs = DataManager::Instance().GetPropsCount(Props::SeaFrog);
  bool hasRoom = BayRules::HasRoomForSailor(own);
  // Kept in the view because Hire compares it with the player's SeaFrog when the button is tapped.
  if (own.StaffBuyCost) price = own.StaffBuyCost->Count;
  BuyCostObject->ShowCost(Props::SeaFrog, price);
  BuyCostObject->node->SetActive(hasRoom && own.StaffBuyCost);
  BuyBtnText->SetText(Localize(hasRoom ? "Common/hire" : "Common/limit_reach"));
  BuyBtn->SetInteractable(hasRoom);
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::Fuben_Bay_Hire_Btn,
                                            BayRules::CanAffordSailor(own, frogs));
}

void ShanGuStaffUIView::Hire() {
  // Nothing is redrawn here; that is left to the SeaFrog event and to the reload, both set up in
  // OnStart.
  if (GetPropsCountIsMeet(Props::SeaFrog, price, true)) Commands::BuyStaff(AnnounceHire);
}
