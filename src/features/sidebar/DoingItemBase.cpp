#include "features/sidebar/DoingItemBase.h"

#include <algorithm>
#include <utility>

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/base/Calendar.h"
#include "engine/base/Random.h"
#include "engine/ui/Button.h"
#include "features/account/ZEPGameSDK.h"
#include "features/sidebar/SidebarRows.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Times.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Activities.h"
#include "records/Player.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(DoingItemBase)

namespace {

constexpr int32_t kCheckInRow = 1012;
constexpr int64_t kLongestCountdown = kSecondsOfDay;  // more time than this isn't displayed

Routine RepeatWhileTrue(std::function<bool()> pass) {
  while (pass()) {
    int32_t RandomSleepTime = Random::Range(2, 5);
    co_await Seconds(RandomSleepTime);
  }
}

}  // namespace

void DoingItemBase::OnBind() {
  ElementHost::OnBind();
  node->Get<Button>()->OnClick([this] { FunctionBtnClick(); });
}

void DoingItemBase::OnCreate() {
  for (auto event : {GameEventDef::EVENT_GAME_LEVEL, GameEventDef::EVENT_TASK_UPDATE})
    AddGlobalEvent(event, [this] { updatePreconditions(); });
}

void DoingItemBase::OnDestroy() {
  countdown.Stop();
  kindRoutine.Stop();
}

void DoingItemBase::UpdateView(const Ptr<DoingListConfig>& data) {
  itemData = data;
  Name->SetText(Utils::TextOf("DoingList", data->Id, "_doing_list_name"));
  Utils::LoadSpriteAsync(icon, data->Icon);
  if (badge && data->BadgeID > 0)
    badge->SetRedPointKey(RedPointSystem::NameOf(RedPointConst(data->BadgeID)));
  if (effectObject && data->IsShowEffect == 1) effectObject->SetActive(true);
  updatePreconditions();
  if (data->Id != kCheckInRow) return;
  if (!ActivityManager::Instance().HasCheckIn()) return SetIsPreconditions(false);
  auto onRefusal = [this](int32_t code, const std::string&) {
    if (TcpNetworkClient::IsRefusal(code)) SetIsPreconditions(false);
  };
  Commands::Get7thStatus({}, WhileOpen(onRefusal));
}

void DoingItemBase::updatePreconditions() {
  if (!itemData) return;
  auto admission = Sidebar::Admit(*itemData);
  SetIsPreconditions(admission.isShown);
  if (admission.activity) SetTimeConut(admission.activity->EndCountdown);
}

void DoingItemBase::SetIsPreconditions(bool value) { SetFlag(IsPreconditions, value); }
void DoingItemBase::SetIsFollowHide(bool value) { SetFlag(IsFollowHide, value); }

void DoingItemBase::SetFlag(bool& flag, bool value) {
  if (std::exchange(flag, value) == value) return;
  setItemActive();
  Events.Raise(GameEventDef::EVENT_DOING_CHANGE);
}

void DoingItemBase::setItemActive() { node->SetActive(GetItemActive() && !IsHide); }

void DoingItemBase::updateHide(bool isFolded) {
  if (!itemData || itemData->IsHiding == 0 || !GetItemActive()) return;
  IsHide = isFolded;
  setItemActive();
}

bool DoingItemBase::canHide() const { return itemData && itemData->IsHiding == 1; }

int64_t DoingItemBase::TimeConut() const {
  return std::max<int64_t>(deadline - Time::UnixSeconds(), 0);
}

void DoingItemBase::SetTimeConut(int64_t seconds) {
  deadline = Time::UnixSeconds() + seconds;
  updateTime();
}

void DoingItemBase::ShowForSeconds(int64_t seconds) {
  // A countdown that is running follows the new time, or it would end the next round early.
  if (seconds > 0 && (seconds <= kLongestCountdown || IsStartCountdown)) SetTimeConut(seconds);
  SetIsFollowHide(seconds > 0);
}

void DoingItemBase::updateTime() {
  ShowSeconds(TimeConut());
  if (std::exchange(IsStartCountdown, true)) return;
  SetIsFollowHide(true);
  countdown = StartOnList(CountDownAction());
}

void DoingItemBase::ShowSeconds(int64_t seconds) {
  bool isDisplayed = seconds >= 1 && seconds <= kLongestCountdown;
  time->SetActive(isDisplayed);
  if (isDisplayed) timeText->SetText(Utils::TimeToString(seconds));
}

// The second that is running doesn't count into the time that is displayed.
Routine DoingItemBase::CountDownAction() {
  bool hasKindTakenOver = false;
  while (!hasKindTakenOver && TimeConut() > 0) {
    ShowSeconds(TimeConut() - 1);
    for (int64_t now = Time::UnixSeconds(); Time::UnixSeconds() == now;) co_await NextFrame();
    hasKindTakenOver = TimeConut() == 0 && OnTimeUp();
  }
  time->SetActive(false);
  if (!hasKindTakenOver) SetIsFollowHide(false);
  IsStartCountdown = false;
}

// A routine of the entry itself would end as soon as the entry is hidden.
RoutineHandle DoingItemBase::StartOnList(Routine routine) {
  return node->Parent()->Components().front()->Start(std::move(routine));
}

void DoingItemBase::StartKindRoutine(Routine routine) {
  kindRoutine.Stop();
  kindRoutine = StartOnList(std::move(routine));
}

void DoingItemBase::Poll(std::function<bool()> pass) {
  StartKindRoutine(RepeatWhileTrue(std::move(pass)));
}

void DoingItemBase::FunctionBtnClick() { UIManager::Instance().OpenUnlessOpen(itemData->ViewName); }

void DoingItemBase::LinkAccount() {
  EventManager::PushEvent("click_link_account");
  ZEPGameSDK::ShowAccountLinkView();
}
