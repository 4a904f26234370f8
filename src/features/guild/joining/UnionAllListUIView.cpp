/*
 * Lists guilds to a player who has none, and offers search, quick joining, applying and founding.
 * LoadList fetches the rows; StartOver clears the screen and loads again, after a refresh or a
 * filed application. Taps on a row and the search both lead to the server by guild id. Joining
 * ends in WelcomePlayer, started by EVENT_UNION_JOIN_SUCCESS, whichever way the player got in.
 */
#include "features/guild/joining/UnionAllListUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "features/guild/GuildWidgets.h"
#include "features/guild/joining/UnionCreateUIView.h"
#include "features/guild/joining/UnionDetailListUIView.h"
#include "features/guild/joining/UnionJoinSuccessUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Guild.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/OpenScreen.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(UnionAllListItem)
SCREEN_SOURCE(UnionAllListUI)

void UnionAllListItem::Show(const Ptr<UnionListData>& guild) {
  constexpr int64_t kLastShownRank = 9999;
  // RankIndex counts from 0, and widening it first keeps the addition from overflowing. Index 0
  // shows 1, 9998 shows 9999, and 9999 or more shows 9999 with a plus sign.
  int64_t rank = int64_t(guild->RankIndex) + 1;
  Guild::ShowFlag(UnionIcon, guild->Logo);
  NameText->SetText(Texts::Literal(guild->Name));
  RankText->SetText(Localize("Guild/list_rank", std::min(rank, kLastShownRank)) +
                    (rank > kLastShownRank ? "+" : ""));
  fightBar->SetPowerCount(guild->BattleValue);
  LevelText->SetText(Utils::LevelText(guild->Level));
  MemberText->SetText(Localize("Guild/count", guild->CurMember, guild->MaxMember));
  apply->Show(guild->IsApply, guild->MinLevel);
}

void UnionAllListUIView::OnStart() {
  RefreshBtn->OnClick([this] {
    SearchInputField->SetText("");
    StartOver();
  });
  SearchBtn->OnClick([this] { Search(); });
  CreateBtn->OnClick(OpenScreen<UnionCreateUIContext>);
  FastJoinBtn->OnClick([] {
    // Only the failure is handled here; the welcome hangs on the join event below.
    Commands::QuickJoinUnion([](const Ptr<UnionData>& guild) {
      if (!IsGuild(guild)) Toast::Show("Guild/none_free");
    });
  });
  list.OnTap("UnionBtn", [this](const Ptr<UnionListData>& guild) { ShowDetails(guild->Id); });
  list.OnTap("ApplyBtn", [this](const Ptr<UnionListData>& guild) { Apply(guild->Id); });
  AddGlobalEvent(GameEventDef::EVENT_UNION_JOIN_SUCCESS, [this] { Start(WelcomePlayer()); });
  Asks([this] { LoadList(); });
}

// The player has joined or founded a guild, or an earlier application has been accepted.
Routine UnionAllListUIView::WelcomePlayer() {
  UIManager::Instance().Close<UnionDetailListUIContext>();
  UIManager::Instance().Close<UnionCreateUIContext>();
  // Other news may come first, so the guild is read after the wait and may be gone by then.
  co_await AwaitTurn(this, Turn::News);
  auto& guild = Player().SelfUnionData;
  if (!guild) co_return;
  // The event doesn't tell founding from joining, so the player's position has to.
  bool isFounder = guild->SelfJob == GuildJob::Leader;
  Guild::ShowJoined(guild, isFounder ? "Guild/created" : "Guild/joined");
}

void UnionAllListUIView::LoadList() {
  // Numbers the requests, so that only the newest answer is shown. If load 1 answers after load 2
  // was sent, 1 no longer equals `latestLoad` and its rows are dropped.
  int32_t load = ++latestLoad;
  Commands::GetUnionList(WhileOpen([this, load](const List<Ptr<UnionListData>>& guilds) {
    if (load != latestLoad) return;
    std::vector<Ptr<UnionListData>> rows(guilds.begin(), guilds.end());
    // Brings guilds already applied to up front and keeps the received order otherwise: with
    // applications at B and D, A B C D becomes B D A C.
    std::ranges::stable_partition(rows, [](auto& guild) { return guild->IsApply; });
    list.Show(rows);
  }));
}

void UnionAllListUIView::StartOver() {
  list.Show({});
  list->ScrollToStart();
  // The list is empty here only because it is being reloaded, so the notice must not show.
  emptyState->SetActive(false);
  LoadList();
}

void UnionAllListUIView::Search() {
  if (SearchInputField->GetText().empty()) return Toast::Show("Guild/enter_number");
  // The typed text is used as the guild's id, so a search finds one guild or none.
  ShowDetails(SearchInputField->GetText());
}

void UnionAllListUIView::ShowDetails(const std::string& guildId) {
  Commands::GetUnionWithId(guildId, WhileOpen([this](const Ptr<UnionData>& guild) {
                             // Checked before opening, so an unknown id gives a toast instead of
                             // an empty screen.
                             if (!IsGuild(guild)) return Toast::Show("Guild/not_found");
                             UIManager::Instance()
                                 .Open<UnionDetailListUIContext>(guild->Id, "", guild)
                                 ->OnViewCreated(this, [this](UnionDetailListUIView* details) {
                                   // Set once the details view exists. WhileOpen ties it to this
                                   // list, which may close before the details do.
                                   details->OnAppling = WhileOpen([this] { StartOver(); });
                                 });
                           }));
}

void UnionAllListUIView::Apply(const std::string& guildId) {
  Commands::ApplyJoinUnion(guildId, WhileOpen([this](const Ptr<UnionData>& guild) {
                             // A reply without a guild means that the application was filed, not
                             // that the player got in; reloading then moves that guild to the
                             // front.
                             if (!IsGuild(guild)) StartOver();
                           }));
}
