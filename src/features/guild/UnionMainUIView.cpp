#include "features/guild/UnionMainUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/guild/AllianceWarController.h"
#include "features/guild/AllianceWarEntry.h"
#include "features/guild/GuildWidgets.h"
#include "features/guild/TipsUI.h"
#include "features/guildtrial/TrialDots.h"
#include "features/guildtrial/UnionChallengeUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Times.h"
#include "net/Asker.h"
#include "net/commands/Guild.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Player.h"
#include "records/guild/GuildBoss.h"
#include "records/guild/GuildTrial.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(TipsUI)
SCREEN_SOURCE(UnionMainUI)

void UnionMainUIView::OnStart() {
  AddGlobalEvent(GameEventDef::EVENT_UNION_UPDATE, [this] { OnGuildUpdate(); });
  AddGlobalEvent(GameEventDef::EVENT_UNION_EXIST, [this] { CloseWithItsScreens(); });
  data = Player().SelfUnionData;
  if (data) Render();
  ChallengeBtn->node->Get<Button>()->OnClick([this] { EnterTrial(); });
  BossBtn->node->Get<Button>()->OnClick([this] { EnterBoss(); });
  Asks(AsPoll([this] {
    AskForTrial();
    AskForBoss();
    Commands::GetSelfUnionData();
  }));
  node->GetInChildren<AllianceWarBtn>()->node->Get<Button>()->OnClick([this] { EnterWar(); });
  AsPoll([] { AllianceWarController::Instance().Start([](const UnionAWPhaseData&) {}); })();
}

bool UnionMainUIView::OnCloseTap() {
  GoHome();
  return true;
}

bool UnionMainUIView::OnOpenScreenTap(std::string_view name) {
  return !CheckGuild() || UIView::OnOpenScreenTap(name);
}

void UnionMainUIView::OnGuildUpdate() {
  if (!Player().SelfUnionData) {
    Toast::Show("Guild/data_failed");
    return GoHome();
  }
  data = Player().SelfUnionData;
  Render();
}

void UnionMainUIView::Render() {
  Guild::ShowFlag(UnionIconIcon, data->Logo);
  UnionNameText->SetText(Texts::Literal(data->Name));
  UnionMemberText->SetText(Localize("Guild/count", data->Members.size(), data->MaxMemberCount));
  ApplyBtn->SetActive(data->SelfJob > GuildJob::Member);
  ShowTimes();
}

void UnionMainUIView::GoHome() {
  Close();
  EventManager::PushEventClickBackHome("alliance");
}

void UnionMainUIView::CloseWithItsScreens() {
  UIManager& screens = UIManager::Instance();
  UIContext* guildList = screens.Find("UnionAllListUIContext");
  auto open = screens.ClosableScreens();
  open.erase(open.begin(), std::ranges::find(open, Context));
  std::ranges::reverse(open);
  for (auto& screen : open)
    if (screen && screen.Get() != guildList && screen->Row().Layer <= UILayer::Top)
      screens.Close(screen.Get());
}

bool UnionMainUIView::CheckGuild() const {
  if (data && !data->Members.IsNone()) return true;
  Toast::Show("Guild/no_data");
  return false;
}

void UnionMainUIView::AskForTrial() {
  Commands::GetUnionChallengeData(WhileOpen([this](const Ptr<UnionChallengeData>& state) {
    state ? ShowTrial(*state) : Toast::Show("Guild/trial_failed");
  }));
}

void UnionMainUIView::ShowTrial(const UnionChallengeData& state) {
  int64_t end = Time::UnixSeconds() + std::max<int64_t>(state.ChallengeRemainTime, 0);
  trial = TrialTimes{end, end + std::max<int64_t>(state.RewardRemainTime, 0)};
  GuildTrial::CountTries(state);
  ShowTimes();
}

void UnionMainUIView::AskForBoss() {
  Commands::GetUnionBossData(WhileOpen([this](const Ptr<UnionBossData>& state) {
    if (state) ShowBoss(state);
  }));
}

void UnionMainUIView::ShowBoss(const Ptr<UnionBossData>& state) {
  boss = state;
  // A deadline that has passed already would make the hub ask without end.
  asksAtBossDeadline = boss->RemainTime > 0 || boss->NextOpenTime > 0;
  ShowTimes();
}

void UnionMainUIView::DoUpdate() {
  if (Time::UnixSeconds() != shownSecond) ShowTimes();
}

void UnionMainUIView::ShowTimes() {
  shownSecond = Time::UnixSeconds();
  if (data) ShowTraderTime(shownSecond);
  if (trial) ShowTrialTime(shownSecond);
  if (boss) ShowBossTime(shownSecond);
}

void UnionMainUIView::ShowTraderTime(int64_t now) {
  int64_t left = data->BoatTraderEndTime() - now;
  ShopButton->node->SetActive(left > 0);
  if (left > 0) return ShopButton->message1->SetText(Utils::TimeToString(left));
  for (auto point : {RedPointConst::Union_Shop_Auction, RedPointConst::Union_Shop_Buy})
    RedPointSystem::Instance().SetRedPointNum(point, 0);
}

void UnionMainUIView::ShowTrialTime(int64_t now) {
  bool isFought = now < trial->challengeEnd, isOpen = now < trial->rewardEnd;
  ChallengeBtn->message2->node->SetActive(isOpen);
  if (!isOpen) return ChallengeBtn->message1->SetText(Localize("Guild/not_started"));
  int64_t end = isFought ? trial->challengeEnd : trial->rewardEnd;
  ChallengeBtn->message1->SetText(Utils::TimeToString(end - now));
  ChallengeBtn->message2->SetText(Localize(isFought ? "Guild/trial_ends" : "Guild/settlement"));
}

void UnionMainUIView::ShowBossTime(int64_t now) {
  bool isOpen = boss->RemainTime > 0;
  int64_t left = std::max<int64_t>((isOpen ? boss->BossEndTime : boss->BossNextTime) - now, 0);
  BossBtn->message1->SetText(
      Localize(isOpen ? "Guild/boss_ends" : "Guild/boss_opens", Utils::GetTimeFormat(left)));
  if (left == 0 && std::exchange(asksAtBossDeadline, false)) AskForBoss();
}

void UnionMainUIView::EnterTrial() {
  if (!CheckGuild()) return;
  if (!trial) return Toast::Show("Guild/no_trial_data");
  if (GuildTrial::HasJoinedToday()) return Toast::Show("Guild/joined_today");
  if (Time::UnixSeconds() >= trial->rewardEnd) return Toast::Show("Guild/not_in_time");
  UIManager::Instance().Open<UnionChallengeUIContext>();
}

void UnionMainUIView::EnterBoss() {
  Commands::GetUnionBossData(WhileOpen([](const Ptr<UnionBossData>& state) {
    if (!state || state->RemainTime < 1) return Toast::Show("Guild/not_in_time");
    UIManager::Instance().OpenScreen("UnionBossMainUIContext");
  }));
}

void UnionMainUIView::EnterWar() {
  if (!CheckGuild()) return;
  EventManager::PushEventClickAWbtn("success");
  AllianceWarController::Instance().Refresh(WhileOpen(Guild::EnterAllianceWar));
}
