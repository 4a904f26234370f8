#include "features/sidebar/FightEntries.h"

#include "data/DataManager.h"
#include "data/Expiry.h"
#include "data/TileUtil.h"
#include "features/fieldbosses/CallBossUIView.h"
#include "features/guildboss/UnionBossMainUIView.h"
#include "features/sidebar/DoingItemBase.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "net/commands/Activities.h"
#include "net/commands/GuildWar.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/GuildBoss.h"
#include "records/guild/GuildWarMap.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DoingSpecialBossItem)
COMPONENT_SOURCE(DoingUnionBossItem)
COMPONENT_SOURCE(DoingDezariDozerorItem)

using namespace GameEventDef;

namespace {

bool IsGuildWarHeld() {
  auto& schedule = TileUtil::scheduleDetails();
  return schedule && schedule->IsInEvent(TileUtil::GetUnixSecond());
}

}  // namespace

void DoingSpecialBossItem::OnCreate() {
  DoingItemBase::OnCreate();
  updateData();
}

void DoingSpecialBossItem::UpdateView(const Ptr<DoingListConfig>& data) {
  DoingItemBase::UpdateView(data);
  SetIsFollowHide(IsShow());
}

void DoingSpecialBossItem::Refresh() {
  DoingItemBase::Refresh();
  updateData();
}

bool DoingSpecialBossItem::IsShow() {
  auto& row = Lookup<ActivityConfig>(Activity::SpecialBoss);
  return row && Player().ServerOpenDay <= row->OverNum;
}

void DoingSpecialBossItem::updateData() {
  if (!IsShow()) return SetIsFollowHide(false);
  Commands::GetSpecialBossData(WhileOpen([this](const Ptr<SpecialBossData>& boss) {
    if (boss) return StartKindRoutine(FollowVisit(boss));
    SetIsFollowHide(false);
  }));
}

// The event lets the red point follow the visit.
Routine DoingSpecialBossItem::FollowVisit(Ptr<SpecialBossData> boss) {
  if (Time::UnixSeconds() < boss->StartTime) {
    time->SetActive(false);
    SetIsFollowHide(true);
    Events.Raise(EVENT_SPECIAL_BOSS_DATA_UPDATE);
    while (Time::UnixSeconds() < boss->StartTime) co_await NextFrame();
  }
  int64_t secondsLeft = boss->EndTime - Time::UnixSeconds();
  if (secondsLeft > 0) SetTimeConut(secondsLeft);
  SetIsFollowHide(secondsLeft > 0);
  Events.Raise(EVENT_SPECIAL_BOSS_DATA_UPDATE);
}

// The server's answer decides whether the entry stays.
bool DoingSpecialBossItem::OnTimeUp() {
  updateData();
  Events.Raise(EVENT_SPECIAL_BOSS_DATA_UPDATE);
  return true;
}

void DoingSpecialBossItem::FunctionBtnClick() {
  auto open = [] { UIManager::Instance().Open<CallBossUIContext>(); };
  if (DataManager::Instance().specialBossData) return open();
  Commands::GetSpecialBossData(WhileOpen([open](const Ptr<SpecialBossData>& boss) {
    if (boss) open();
  }));
}

void DoingUnionBossItem::OnCreate() {
  DoingItemBase::OnCreate();
  Poll([this] {
    if (SecondsLeft() <= 0) return true;
    ShowForSeconds(SecondsLeft());
    return false;
  });
  AddGlobalEvent(EVENT_UNION_BOSS_DATA_REFRESH, [this] { ShowForSeconds(SecondsLeft()); });
  AddGlobalEvent(EVENT_UNION_EXIST, [this] { SetIsFollowHide(false); });
}

void DoingUnionBossItem::UpdateView(const Ptr<DoingListConfig>& data) {
  DoingItemBase::UpdateView(data);
  ShowForSeconds(SecondsLeft());
}

int64_t DoingUnionBossItem::SecondsLeft() {
  auto& boss = DataManager::Instance().unionBossData;
  return boss && !Player().UnionId.empty() ? boss->RemainTime : 0;
}

bool DoingUnionBossItem::OnTimeUp() {
  Expiry::EndGuildBoss();
  return false;
}

void DoingUnionBossItem::FunctionBtnClick() {
  UIManager::Instance().Open<UnionBossMainUIContext>();
}

// This kind switches its node directly, so its list counts it also while it is hidden.
void DoingDezariDozerorItem::UpdateView(const Ptr<DoingListConfig>& data) {
  DoingItemBase::UpdateView(data);
  node->SetActive(false);
  Refresh();
}

void DoingDezariDozerorItem::Refresh() {
  DoingItemBase::Refresh();
  auto onSchedule = [this] {
    node->SetActive(IsGuildWarHeld());
    Events.Raise(EVENT_DOING_CHANGE);
  };
  Commands::DKGetScheduleDetails(WhileOpen(onSchedule));
}

void DoingDezariDozerorItem::FunctionBtnClick() {
  if (IsGuildWarHeld()) return DoingItemBase::FunctionBtnClick();
  Toast::Show("DoingList/event_ended");
  updateHide(true);
}
