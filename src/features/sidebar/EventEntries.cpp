#include "features/sidebar/EventEntries.h"

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "data/Expiry.h"
#include "data/replies/DragonValley.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "net/commands/Activities.h"
#include "net/commands/Field.h"
#include "progress/redpoints/UnlockRewardDots.h"
#include "records/Activities.h"
#include "records/Player.h"

COMPONENT_SOURCE(DoingDailyShareItem)
COMPONENT_SOURCE(DoingSpecialBoxItem)
COMPONENT_SOURCE(DoingOpenServerItem)
COMPONENT_SOURCE(DoingSupplyItem)
COMPONENT_SOURCE(Doing7CheckinItem)
COMPONENT_SOURCE(DoingFunctionPreItem)
COMPONENT_SOURCE(DoingValleyItem)
COMPONENT_SOURCE(DoingPillarsClimbItem)
COMPONENT_SOURCE(DoingSpecialBoxTaskItem)

using namespace GameEventDef;

bool DoingOpenServerItem::OnTimeUp() {
  Log::Debug("time up");
  SetIsFollowHide(false);
  return false;
}

void Doing7CheckinItem::UpdateView(const Ptr<DoingListConfig>& data) {
  DoingItemBase::UpdateView(data);
  SetIsFollowHide(false);
}

void Doing7CheckinItem::init() {
  if (!ActivityManager::Instance().HasCheckIn()) return;
  auto onStatus = [this](const List<std::string>&) { SetIsFollowHide(true); };
  auto onRefusal = [this](int32_t code, const std::string&) {
    if (!TcpNetworkClient::IsRefusal(code)) return;
    Log::Debug("Close the entrance");
    SetIsFollowHide(false);
  };
  Commands::Get7thStatus(WhileOpen(onStatus), WhileOpen(onRefusal));
}

void DoingFunctionPreItem::OnCreate() {
  DoingItemBase::OnCreate();
  AddGlobalEvent(EVENT_DOING_FUNCTION_PRE_CHANGE,
                 [this](bool areAllTaken) { SetIsFollowHide(!areAllTaken); });
}

void DoingFunctionPreItem::UpdateView(const Ptr<DoingListConfig>& data) {
  DoingItemBase::UpdateView(data);
  SetIsFollowHide(false);
  Refresh();
}

void DoingFunctionPreItem::Refresh() {
  DoingItemBase::Refresh();
  if (std::exchange(isAsked, true)) return;
  auto onError = [this](int32_t, const std::string&) { isAsked = false; };
  Commands::GetUnlockRewardInfo(AnnounceUnlockRewards, WhileOpen(onError));
}

void DoingPillarsClimbItem::OnCreate() {
  DoingItemBase::OnCreate();
  AddGlobalEvent(EVENT_POLLARS_CLIMB_DATA_REFRESH, [this] { updatedata(); });
}

void DoingPillarsClimbItem::UpdateView(const Ptr<DoingListConfig>& data) {
  DoingItemBase::UpdateView(data);
  updatedata();
}

void DoingPillarsClimbItem::updatedata() {
  auto& climb = Player().CycleActivityData;
  ShowForSeconds(climb ? climb->RemainTime : 0);
}

bool DoingPillarsClimbItem::OnTimeUp() {
  Expiry::EndPillarsClimb();
  return false;
}

void DoingValleyItem::FunctionBtnClick() {
  Valley::EnterVersion(itemData->Id);
  DoingItemBase::FunctionBtnClick();
}

void DoingSpecialBoxTaskItem::OnCreate() {
  DoingItemBase::OnCreate();
  Commands::GetCarouselActivityData();
  AddGlobalEvent(EVENT_SPECIALBOX_GET_RESULT, [this] { OnGetResult(); });
}

void DoingSpecialBoxTaskItem::OnGetResult() {
  Poll([this] {
    if (IsShow()) {
      ShowAction();
    } else {
      SetIsFollowHide(false);
    }
    return true;
  });
}

void DoingSpecialBoxTaskItem::ShowAction() {
  if (TimeConut() != 0) return;
  SetIsFollowHide(true);
  Name->node->SetActive(true);
}

bool DoingSpecialBoxTaskItem::IsShow() {
  return CheckIsFine() && DataManager::Instance().specialboxData->Overtime > Time::UnixSeconds();
}

bool DoingSpecialBoxTaskItem::CheckIsFine() { return bool(DataManager::Instance().specialboxData); }
