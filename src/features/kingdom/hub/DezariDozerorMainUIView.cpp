/*
 * Runs the event's hub and wires the side buttons that it shares with the summary. The main
 * button, its countdown and its toast follow one state, which CurrentState works out anew from the
 * stored schedule, the player's group and the registered guilds. A refresh asks for the schedule,
 * then for the groups, and ends in EndRefresh, which redraws the hub. DoUpdate starts it again
 * when the stage has changed or an answer is overdue. The registered guilds are asked for when the
 * look depends on them.
 */
#include "features/kingdom/hub/DezariDozerorMainUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "engine/ui/StateSwitcher.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/battlemap/DezariDozerorGamePlayUIView.h"
#include "features/kingdom/hub/DKEventSummaryUIView.h"
#include "features/kingdom/hub/DezariDozerorScheduleUIView.h"
#include "features/kingdom/hub/IntroPopups.h"
#include "features/kingdom/hub/Predictions.h"
#include "features/kingdom/map/TileView.h"
#include "features/kingdom/panels/PopupChangeDragonUIView.h"
#include "features/kingdom/rankings/DezariDozerorRankingUIView.h"
#include "features/kingdom/rankings/RankingPopups.h"
#include "features/kingdom/spoils/DKBlackMarketUIView.h"
#include "features/kingdom/spoils/DezariDozerorGuildUIView.h"
#include "features/kingdom/spoils/DezariDozerorPakageUIView.h"
#include "features/kingdom/spoils/PopupAchievementRewardUIView.h"
#include "features/kingdom/spoils/PopupGuildTopupUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "net/Asker.h"
#include "net/commands/GuildWar.h"
#include "records/Player.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/ProgressBars.h"
#include "ui/common/Toast.h"
#include "ui/support/UIListener.h"

SCREEN_SOURCE(DezariDozerorMainUI)

namespace {

using Look = GuildWar::HubState::Look;

// How long DoUpdate lets a refresh go unanswered before it asks again.
constexpr int64_t kRetrySeconds = 5;

// The keys of the texts that belong to a look of the main button. Some have no countdown.
struct LookTexts {
  Look look;
  // The keys lack the table's name, which InWarTable puts in front. The toast is empty for Join
  // and Rewards, since a tap then opens a screen.
  const char *label, *toast, *countdown;
};

constexpr LookTexts kLookTexts[] = {
    {Look::Announced, "dk_mainevent_closed", "dk_next_event", ""},
    {Look::Registered, "dk_mainevent_registered", "dk_mainevent_noti2", "dk_mainevent_time2"},
    {Look::NotRegistered, "dk_mainevent_not_registered", "dk_mainevent_noti3",
     "dk_mainevent_time2"},
    {Look::NoGroup, "dk_mainevent_not_registered", "dk_mainevent_noti3", "dk_mainevent_time4"},
    {Look::Grouping, "dk_mainevent_group", "dk_mainevent_noti5", "dk_mainevent_time5"},
    {Look::Join, "dk_mainevent_join", "", "dk_mainevent_time3"},
    {Look::Eliminated, "dk_mainevent_out", "dk_mainevent_noti5", "dk_mainevent_time5"},
    {Look::Counting, "dk_mainevent_counting", "dk_mainevent_noti5", "dk_mainevent_time5"},
    {Look::Closed, "dk_mainevent_closed", "dk_mainevent_noti5", "dk_mainevent_time5"},
    {Look::Rewards, "dk_summary_title", "", "dk_mainevent_time4"},
    {Look::Over, "dk_mainevent_closed", "dk_mainevent_over", ""},
};
// They replace a look's own texts when no battle is left to wait for and the deadline is the start
// of the rewards.
constexpr const char *kChampionsToast = "dk_mainevent_noti4",
                     *kChampionsCountdown = "dk_mainevent_time6";

// Gives null for a look without a row, such as Look::None. UpdateRemainingTime then leaves the
// screen as it is, and a tap does nothing.
const LookTexts* TextsOf(Look look) {
  auto found = std::ranges::find(kLookTexts, look, &LookTexts::look);
  return found == std::end(kLookTexts) ? nullptr : found;
}

std::string InWarTable(std::string_view key) { return "DezariDozeror/" + std::string(key); }

}  // namespace

void DKLobbyView::OnStart() {
  infoBtn->OnClick(OpenScreen<DKPopupActivityDescriptionUIContext>);
  rankBtn->OnClick(OpenScreen<DezariDozerorRankingUIContext>);
  rewardBtn->OnClick(OpenScreen<DKPopupRankingRewardUIContext>);
  predictBtn->OnClick(OpenScreen<DKPredictionPopupUIContext>);
  (achievementBtn ? achievementBtn : achieveBtn)
      ->OnClick(OpenScreen<PopupAchievementRewardUIContext>);
  blackMarketBtn->OnClick(OpenScreen<DKBlackMarketUIContext>);
  changeDragonBtn->OnClick(OpenScreen<PopupChangeDragonUIContext>);
  guildTopupBtn->OnClick(OpenScreen<PopupGuildTopupUIContext>);
  packageBtn->OnClick(OpenScreen<DezariDozerorPakageUIContext>);
  spoilsBtn->OnClick(OpenScreen<DezariDozerorGuildUIContext>);
}

void DKLobbyView::Dispose() { Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_ENTER, false); }

void DezariDozerorMainUIView::OnStart() {
  DKLobbyView::OnStart();
  activityBtn->OnClick(OpenScreen<DKPopupActivityInstructionUIContext>);
  scheduleBtn->OnClick(OpenScreen<DezariDozerorScheduleUIContext>);
  startBtn->OnClick([this] { OnStartBtnClick(); });
  ConnectLink(description, "ParticipantUserPopup");
  ConnectLink(serverTxt, "ParticipantServerPopup");
  for (Button* close : {closeUsersBtn.Get(), closeServersBtn.Get()})
    close->OnClick([this] { participantState->Show("NoParticipants"); });

  Asks(Commands::DKGetJoinedServers,
       [this](const List<std::string>& servers) { SpawnListServer(servers); });
  OfferSummary();  // by the schedule last received, so that the hub isn't seen before
  GetGroup();
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_ENTER, true);
}

void DezariDozerorMainUIView::ConnectLink(Text* text, std::string list) {
  // The handler outlives this call, so it keeps its own copy of the list's name.
  UIListener::Get(text->node)->OnClick = [this, text, list](const UIEventData& tap) {
    if (text->LinkAt(tap.PointerData.position) == "click") participantState->Show(list);
  };
}

void DezariDozerorMainUIView::SpawnListServer(const List<std::string>& servers) {
  participantServerHolder.Show(servers);
  if (servers.empty()) return;
  // With three servers or more the line still names the first two, while the holder above is given
  // them all.
  std::string names = servers.size() > 1 ? Localize("DezariDozeror/dk_mainevent_two_servers",
                                                    servers[0], servers[1])
                                         : servers[0];
  serverTxt->SetText(Localize("DezariDozeror/dk_mainevent_listserver", Texts::Literal(names)));
}

void DezariDozerorMainUIView::GetGroup() {
  // If the flag is still set, the last refresh has not ended and this is a retry. The button is
  // waiting already, and EndRefresh ends that wait once, so BeginWait must not run again. The
  // player isn't told of repeated failures either.
  bool isRetry = std::exchange(isRefreshing, true);
  if (!isRetry) startBtn->BeginWait();
  // Renewed by retries too, so that the wait counts from the latest attempt.
  askedAt = TileUtil::GetUnixSecond();
  // isRefreshing stays set after a failure, which is what makes DoUpdate try again.
  auto onError = [isRetry](int32_t, const std::string& message) {
    if (!isRetry) Toast::ShowToast(message);
  };
  Commands::DKGetScheduleDetails(WhileOpen([this] { GetGroups(); }), WhileOpen(onError));
}

void DezariDozerorMainUIView::GetGroups() {
  // Unlike a failed schedule, failed groups end the refresh. The old groups are dropped rather
  // than used beside a newer schedule.
  auto onError = [this](int32_t, const std::string&) {
    TileUtil::ForgetGroups();
    EndRefresh();
  };
  Commands::DKGetGroups(WhileOpen([this] { EndRefresh(); }), WhileOpen(onError));
}

void DezariDozerorMainUIView::EndRefresh() {
  // After a retry the answers to both attempts may arrive, so this can run twice. The exchange
  // keeps EndWait to the one BeginWait.
  if (std::exchange(isRefreshing, false)) startBtn->EndWait();
  // The list may be out of date by now. Without it UpdateRemainingTime asks anew if the look
  // depends on it.
  currentUnionIds.reset();
  timeBound->SetText(GuildWar::EventTimeText());
  UpdateRemainingTime();
  ShowLastRound();
}

// Tells how the guild has done in the latest round that has been counted.
void DezariDozerorMainUIView::ShowLastRound() {
  auto show = [this](const List<Ptr<DezariDozeror::DTO::PointDetail>>& rounds) {
    std::string text = Localize("DezariDozeror/dk_mainevent_noti1");
    // A later round with points overwrites an earlier one. If rounds 1, 2 and 3 have 30, 50 and 0
    // points, the text tells of round 2. If none has points, the first text stays.
    for (auto& round : rounds)
      if (round->RankPoint > 0)
        text = Localize("DezariDozeror/dk_mainevent_result", round->Round, round->RankIndex,
                        round->RankPoint);
    description->SetText(text);
  };
  if (TileUtil::MyGroupId().empty()) return show({});
  AskedBy poll(Asker::Poll);
  Commands::DKGetUnionPointDetail(Player().UnionId, WhileOpen(show));
}

// Once for each event.
void DezariDozerorMainUIView::OfferSummary() {
  // The deadline serves as the event's mark. UpdateRemainingTime calls this again and again, but
  // once summaryEnd holds the deadline, the summary isn't opened a second time.
  GuildWar::HubState state = CurrentState();
  if (state.look == Look::Rewards && std::exchange(summaryEnd, state.deadline) != state.deadline)
    Start(OpenSummary());
}

Routine DezariDozerorMainUIView::OpenSummary() {
  co_await AwaitTurn(this, Turn::News);
  // The rewards may have ended while this waited for its turn, so the state is checked again.
  if (CurrentState().look == Look::Rewards) UIManager::Instance().Open<DKEventSummaryUIContext>();
}

void DezariDozerorMainUIView::DoUpdate() {
  int64_t now = TileUtil::GetUnixSecond();
  // However often it is called, the work below is done at most once a second, and not before the
  // first request.
  if (!askedAt || std::exchange(shownSecond, now) == now) return;
  auto& schedule = TileUtil::scheduleDetails();
  if (isRefreshing) {
    if (now >= askedAt + kRetrySeconds) GetGroup();
  } else if (GuildWar::StageStartAt(schedule, now) != GuildWar::StageStartAt(schedule, askedAt)) {
    // The stage has changed since the last request. If one starts at 100 and the hub asked at 90,
    // StageStartAt gives 100 now and 0 for then. The new request moves askedAt past the change, so
    // it isn't repeated.
    GetGroup();
  } else {
    UpdateRemainingTime();
  }
}

void DezariDozerorMainUIView::GetJoinedUnions() {
  auto onIds = [this](const List<std::string>& ids) {
    currentUnionIds = ids;
    UpdateRemainingTime();
  };
  // Without an answer it is asked again, and the next one may have come first.
  auto onError = [onIds](int32_t code, const std::string&) {
    // A refusal counts as an empty list, which makes the guild unregistered and stops the asking.
    // After other failures the list stays unset, and a later update asks again.
    if (TcpNetworkClient::IsRefusal(code)) onIds({});
  };
  Commands::DKGetJoinedUnions(WhileOpen(onIds), WhileOpen(onError));
}

GuildWar::HubState DezariDozerorMainUIView::CurrentState(bool isRegistered) const {
  // Once the list is known it overrules the argument, so CurrentState(true) and
  // CurrentState(false) agree.
  if (currentUnionIds) isRegistered = std::ranges::count(*currentUnionIds, Player().UnionId) > 0;
  return GuildWar::HubStateAt(TileUtil::scheduleDetails(), !TileUtil::MyGroupId().empty(),
                              isRegistered, TileUtil::GetUnixSecond());
}

void DezariDozerorMainUIView::UpdateRemainingTime() {
  GuildWar::HubState state = CurrentState();
  const LookTexts* texts = TextsOf(state.look);
  if (!texts) return;
  OfferSummary();
  std::string left =
      TileUtil::ConvertSecondsToTimeRemaining(state.deadline - TileUtil::GetUnixSecond());
  std::string countdown = state.awaitsChampions ? kChampionsCountdown : texts->countdown;
  bool isCounting = state.deadline && !countdown.empty();
  countdownPlate->SetActive(isCounting);
  timeRemaining->SetText(isCounting ? Localize(InWarTable(countdown), left) : "");
  // The state above assumes a registered guild. If an unregistered one would get another look, as
  // during registration, the list has to come first, and GetJoinedUnions calls this method again.
  // The button keeps its former text until then.
  if (CurrentState(false).look != state.look) return GetJoinedUnions();
  SetUpButton(texts->label, state.look == Look::Join || state.look == Look::Rewards);
}

void DezariDozerorMainUIView::SetUpButton(std::string_view labelKey, bool isLit) {
  startBtn->node->SetActive(true);
  startBtn->node->Get<Image>()->SetSprite(isLit ? "button_primary" : "button_primary_off");
  startLabel->SetText(Localize(InWarTable(labelKey)));
  startLabel->SetColor(GetValue<Color>(isLit ? "normalColor" : "disabledColor"));
}

void DezariDozerorMainUIView::OnStartBtnClick() {
  // Worked out anew, since a stage may have ended after the button was last drawn.
  GuildWar::HubState state = CurrentState();
  if (state.look == Look::Join) {
    UIManager::Instance().Open<DezariDozerorGamePlayUIContext>();
  } else if (state.look == Look::Rewards) {
    UIManager::Instance().Open<DKEventSummaryUIContext>();
  } else if (const LookTexts* texts = TextsOf(state.look)) {
    UpdateRemainingTime();
    std::string time = GuildWar::MomentText(state.deadline);
    const char* toast = state.awaitsChampions ? kChampionsToast : texts->toast;
    TileUtil::ShowToast(node, Localize(InWarTable(toast), time), 1);
  }
}
