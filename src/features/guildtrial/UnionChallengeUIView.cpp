/*
 * Runs the guild trial's main screen from a single state object. Opening the screen, an
 * inspiration and a fight all ask the server for a new state, and TakeState stores it and redraws
 * everything from it. Between replies only the countdowns change, driven by DoUpdate. A fight is
 * started directly when the inspiration is full and through the question popup otherwise; its
 * record then opens the battle screen.
 */
#include "features/guildtrial/UnionChallengeUIView.h"

#include <fmt/format.h>

#include "battle/stage/StageSides.h"
#include "data/EventManager.h"
#include "features/guildtrial/TrialDots.h"
#include "features/guildtrial/TrialLists.h"
#include "features/guildtrial/TrialRewards.h"
#include "features/guildtrial/UnionChallengeBattleUIView.h"
#include "foundation/config/Guild.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "net/commands/Guild.h"
#include "records/Lookup.h"
#include "records/guild/Guild.h"
#include "records/guild/GuildTrial.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(UnionChallengeUI)
SCREEN_SOURCE(UnionChallengeTipsUI)

void UnionChallengeUIView::OnStart() {
  BindButtons();
  Asks([this] { Refresh(); });
}

void UnionChallengeUIView::BindButtons() {
  RankBtn->OnClick([this] {
    // Until the first state has arrived, a click here does nothing.
    if (data) OpenScreen<UnionChallengeRankUIContext>();
  });
  GuWuDetailBtn->OnClick(OpenScreen<UnionGuwuDetailUIContext>);
  RewordBtn->OnClick(OpenScreen<UnionChallengeRewordUIContext>);
  GuWuBtn->OnClick([this] { Inspire(); });
  ChallengeBtn->OnClick([this] { Challenge(); });
}

void UnionChallengeUIView::Refresh() {
  Commands::GetUnionChallengeData(
      WhileOpen([this](const Ptr<UnionChallengeData>& state) { TakeState(state); }));
}

void UnionChallengeUIView::TakeState(const Ptr<UnionChallengeData>& state) {
  // A reply without a state leaves the old one on the screen.
  if (!state) return;
  // The first state's countdown takes its first step at once.
  clock = GuildTrial::Clock(*state, Time::UnixSeconds() - (data ? 0 : 1));
  // Stored after the clock is built, because the line above recognises the first state by data
  // still being null. The three Show methods below read data and need it set.
  data = state;
  ShowBoss();
  ShowCounts();
  ShowTimes();
}

void UnionChallengeUIView::ShowBoss() {
  RewordContent->Show(data->Rewards);
  NameText->SetText(GuildTrial::BossName(data->ConfigId));
  auto& boss = Lookup<UnionChallengeLevelConfig>(data->ConfigId);
  // A boss without a config row hides the figure, so that the previous boss doesn't stay visible;
  // name, boxes and health are still shown.
  bossFigure->node->SetActive(bool(boss));
  if (boss) {
    bossFigure->node->SetLocalScale(boss->UIScale);
    Utils::LoadSkeleton(bossFigure.Get(), boss->MonsterSkeleton, "idle");
  }
  boxesText->SetText(Format("{0}/{1}", data->CurBox, data->MaxBox));
  healthText->SetText(Format("{0}/{1}", data->CurHp, data->MaxHp));
  // 300 of 1200 health fills a quarter of the bar. A maximum of 0 gives an empty bar instead of a
  // division by zero.
  HpFill->SetFillAmount(data->MaxHp > 0 ? float(data->CurHp) / float(data->MaxHp) : 0);
}

void UnionChallengeUIView::ShowCounts() {
  GuWuCountText->SetText(data->InspireTimes);
  bonusText->SetText("+" + FloatExtensions::ToPercentage(data->Buff));
  layersText->SetText(Format("{0}/{1}", data->BuffLayer, data->BuffMaxLayer));
  ChallengeCountText->SetText(Localize("Common/remain_challenge", data->ChallengeTimes));
  GuildTrial::CountTries(*data);
}

void UnionChallengeUIView::DoUpdate() {
  // Runs every frame, but rebuilds the texts only when the second has changed.
  if (data && Time::UnixSeconds() != shownSecond) ShowTimes();
}

void UnionChallengeUIView::ShowTimes() {
  // Remembers the second for DoUpdate's comparison, and uses one reading of the time for all the
  // texts, so that they agree with each other.
  int64_t now = shownSecond = Time::UnixSeconds();
  if (clock.IsOver(now)) return Close();
  LeftTimeText->SetText(Utils::TimeToString(clock.BuffSecondsLeft(now)));
  std::string timeLeft = Utils::TimeToString(clock.ChallengeSecondsLeft(now));
  TopTipsText->SetText(clock.IsSettling(now) ? Localize("Common/settlement_des")
                                             : Localize("Common/alliance_end_des", timeLeft));
}

// Tells the player by a toast when it returns false, so callers just stop. It reads the time
// afresh rather than relying on the second last shown.
bool UnionChallengeUIView::CheckChallengeTime() const {
  if (clock.ChallengeSecondsLeft(Time::UnixSeconds()) > 0) return true;
  Toast::Show("Common/event_end_des");
  return false;
}

// The server decides whether an inspiration is left.
void UnionChallengeUIView::Inspire() {
  if (!data || !CheckChallengeTime()) return;
  // The reply carries a whole new state, so bonus, layers and counts are updated without another
  // request.
  auto onInspired = [this](const Ptr<UnionChallengeData>& state) {
    Toast::Show("GuildTrial/buffed");
    TakeState(state);
  };
  Commands::UnionChallengeInspire(WhileOpen(onInspired));
}

void UnionChallengeUIView::Challenge() {
  if (!data) return;
  // Pushed before the checks, so clicks that are then turned down for lack of time or tries are
  // reported as well.
  EventManager::PushEventClickChallenge("alliance_trial", -1, -1, -1, -1, data->ChallengeTimes);
  if (!CheckChallengeTime()) return;
  if (data->ChallengeTimes < 1) return Toast::Show("Common/no_challenge");
  // At 5 of 5 layers the fight starts at once; at 3 of 5 the player is asked first.
  if (data->BuffLayer >= data->BuffMaxLayer) return StartFight();
  // Wrapped because the answer may come after this screen has closed, and StartFight reads its
  // data.
  auto fight = WhileOpen([this] { StartFight(); });
  UIManager::Instance().Open<UnionChallengeTipsUIContext>()->OnViewCreated(
      this, [fight](UnionChallengeTipsUIView* question) { question->OnCommit.Add(fight); });
}

void UnionChallengeUIView::StartFight() {
  // Copied before the request, since the reply may outlive this screen and must not read its data.
  std::string bossName = GuildTrial::BossName(data->ConfigId);
  // The fight is shown also if this screen has been closed meanwhile.
  auto play = [bossName,
               refresh = WhileOpen([this] { Refresh(); })](const Ptr<BattleData>& record) mutable {
    // Comes before the check of the record, so the screen asks for the current state even if no
    // fight came back.
    refresh();
    if (!record) return;
    // The names must be in the record before the battle screen opens with it.
    SetLooks(*record, StageSide::OfMonster("", bossName, {}, {}));
    UIManager::Instance().Open<UnionChallengeBattleUIContext>(record);
  };
  Commands::UnionChallenge(play);
}

void UnionChallengeTipsUIView::OnStart() {
  CommitBtn->OnClick([this] { CloseThen(OnCommit); });
}
