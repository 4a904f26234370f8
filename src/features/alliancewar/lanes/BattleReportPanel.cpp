#include "features/alliancewar/lanes/BattleReportPanel.h"

#include <map>
#include <utility>

#include "battle/stage/Duel.h"
#include "data/EventManager.h"
#include "features/avatars/RoleDetailManager.h"
#include "foundation/utils/Localize.h"
#include "net/commands/AllianceWar.h"
#include "records/Battle.h"
#include "records/Profile.h"

COMPONENT_SOURCE(BattleReportPlayerElement)
COMPONENT_SOURCE(BattleReportElement)
COMPONENT_SOURCE(BattleReportStreakElement)
COMPONENT_SOURCE(BattleReportMessageElement)
COMPONENT_SOURCE(BattleReportPanel)

using AllianceWar::OwnPlaceIn;
using AllianceWar::RoleIdAt;

namespace {

constexpr int32_t kWinsOfStreak = 3;

bool HasWonAt(const BattleReport& report, size_t place) {
  return !report.WinnerId.empty() && report.WinnerId == RoleIdAt(report, place);
}

}  // namespace

void BattleReportPlayerElement::Init(const BattleReport& report, size_t place,
                                     std::function<void()> onShown) {
  std::string id = RoleIdAt(report, place);
  if (std::exchange(roleId, id) != id) roleData = nullptr;
  if (roleData && !onShown) return;
  auto show = [this, id, onShown](const Ptr<RoleDetailInfoData>& profile) {
    if (id != roleId) return;
    roleData = profile;
    ShowProfile(*profile, ShownName());
    if (onShown) onShown();
  };
  // Whoever waits for the profile reads why there is none.
  AllianceWar::AskFighterProfile(report, place, WhileOpen(show),
                                 onShown ? Asker::Player : Asker::Poll);
}

std::string BattleReportPlayerElement::ShownName() const {
  return roleData ? roleData->ServerName + " " + roleData->Name : "";
}

void BattleReportElement::OnStart() {
  replayBtn->OnClick([this] { OnClickReplay(); });
}

void BattleReportElement::Show(const Ptr<BattleReport>& report, std::array<int32_t, 2> winStreaks) {
  battleReport = report;
  size_t own = OwnPlaceIn(*report);
  for (size_t cell = 0; cell < 2; ++cell) {
    playerElements[cell]->Init(*report, cell ^ own);
    debuffIcons[cell]->SetActive(winStreaks[cell ^ own] >= kWinsOfStreak);
  }
  winIcon->SetActive(IsBattleWin());
  loseIcon->SetActive(HasWonAt(*report, 1 - own));
}

bool BattleReportElement::IsBattleWin() const {
  return HasWonAt(*battleReport, OwnPlaceIn(*battleReport));
}

void BattleReportElement::OnClickReplay() {
  const BattleReport& report = *battleReport;
  EventManager::PushEventClickReplayMatch(report.MatchId,
                                          RoleIdAt(report, 0) + "," + RoleIdAt(report, 1));
  auto onFight = [this](const Ptr<PvPBattleData>& fight) {
    if (!fight || !fight->BattleData) return;
    if (playerElements[1]->roleData) return Replay(fight);
    playerElements[1]->Init(*battleReport, 1 - OwnPlaceIn(*battleReport),
                            [this, fight] { Replay(fight); });
  };
  Commands::ServerWarGetBattleDetail(report.BattleId, WhileOpen(onFight));
}

void BattleReportElement::Replay(const Ptr<PvPBattleData>& fight) {
  if (OwnPlaceIn(*battleReport) != 0) fight->Invert();
  fight->BattleData->IsWin = IsBattleWin();
  fight->BattleData->winId = battleReport->WinnerId;
  PvPPlayer duelists[2];
  for (size_t cell = 0; cell < 2; ++cell) {
    if (auto& profile = playerElements[cell]->roleData) duelists[cell] = DuelistOf(*profile);
    duelists[cell].name = playerElements[cell]->ShownName();
  }
  duelists[1].Stage = duelists[1].BuildingDeviceLevel = 1;
  OpenDuel(
      {.reply = fight, .opponent = duelists[1], .type = DuelType::Friendly, .left = duelists[0]});
}

void BattleReportStreakElement::Show(const BattleReport& report, int32_t enemyDestroyed) {
  std::pair streak(report.WinnerId, enemyDestroyed);
  if (shown == streak) return;
  auto show = [this, streak](const Ptr<RoleDetailInfoData>& profile) {
    shown = streak;
    avatar->ShowFace(*profile);
    messageLabel->SetText(Localize("AllianceWar/aliance_war_combat_streak_des",
                                   Texts::Literal(profile->Name), streak.second));
  };
  AllianceWar::AskFighterProfile(report, HasWonAt(report, 0) ? 0 : 1, WhileOpen(show));
}

void BattleReportMessageElement::Show(bool isWon) {
  messageLabel->SetText(Localize(isWon ? "AllianceWar/lane_won" : "AllianceWar/lane_lost"));
  winIcon->SetActive(isWon);
  loseIcon->SetActive(!isWon);
}

// Rows that are there already are used again: a replay that was tapped on them may still be
// loading.
template <class Row>
Row* BattleReportPanel::NextRow(int32_t lane) {
  Node* rows = laneContainers[lane];
  emptyStates[lane]->SetActive(false);
  int32_t place = rows->ChildCount() - ++rowCounts[lane];
  if (place >= 0)
    if (Row* row = rows->Child(place)->Get<Row>()) return row;
  RemoveRowsAbove(lane, rowCounts[lane] - 1);
  Row* row = AllianceWar::AddRow<Row>(rows);
  row->node->SetFirst();
  return row;
}

void BattleReportPanel::RemoveRowsAbove(int32_t lane, int32_t count) {
  Node* rows = laneContainers[lane];
  while (rows->ChildCount() > count) rows->Child(0)->Destroy();
}

void BattleReportPanel::OnStart() {
  EventManager::PushEventClickBattleReport();
  laneToggles->SetSelectedIndex(laneIndex);
  constexpr float kNewFightSeconds = 5;
  AsksEvery(kNewFightSeconds, [this] {
    Commands::ServerWarGetWarReport(
        WhileOpen([this](const Ptr<MatchReport>& reply) { ShowMatch(reply); }));
  });
}

void BattleReportPanel::ShowMatch(const Ptr<MatchReport>& reply) {
  MatchReport match = reply ? *reply : MatchReport();
  ShowReports(0, match.top);
  ShowReports(1, match.mid);
  ShowReports(2, match.bot);
  Commands::ServerWarGetCurrentBattle(
      WhileOpen([this](const Ptr<CurrentBattle>& battles) { ShowOutcomes(battles); }));
}

void BattleReportPanel::ShowReports(int32_t lane, const List<Ptr<BattleReport>>& reports) {
  rowCounts[lane] = 0;
  emptyStates[lane]->SetActive(true);
  std::map<std::string, int32_t> wins;
  for (auto& report : reports) {
    bool isDecided = HasWonAt(*report, 0) || HasWonAt(*report, 1);
    int32_t run = isDecided ? ++wins[report->WinnerId] : 0;
    NextRow<BattleReportElement>(lane)->Show(
        report, {wins[RoleIdAt(*report, 0)], wins[RoleIdAt(*report, 1)]});
    if (run >= kWinsOfStreak) NextRow<BattleReportStreakElement>(lane)->Show(*report, run);
  }
}

void BattleReportPanel::ShowOutcomes(const Ptr<CurrentBattle>& battles) {
  for (int32_t lane = 0; lane < kLaneCount; ++lane) {
    auto battle = AllianceWar::BattleOfLane(battles, lane);
    int32_t reportRows = rowCounts[lane];
    if (battle && (battle->LiveCount == 0 || battle->OpponentLiveCount == 0))
      NextRow<BattleReportMessageElement>(lane)->Show(battle->LiveCount != 0);
    RemoveRowsAbove(lane, rowCounts[lane]);
    rowCounts[lane] = reportRows;
  }
}
