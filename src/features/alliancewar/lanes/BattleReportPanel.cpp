#include "features/alliancewar/lanes/BattleReportPanel.h"

#include <map>

#include "battle/stage/Duel.h"
#include "data/EventManager.h"
#include "features/profile/RoleDetailManager.h"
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

void BattleReportPlayerElement::Init(const std::string& id, std::function<void()> onShown) {
  roleId = id;
  auto show = [this, id, onShown](const Ptr<RoleDetailInfoData>& profile) {
    if (id != roleId) return;
    roleData = profile;
    ShowProfile(*profile, ShownName());
    if (onShown) onShown();
  };
  // Whoever waits for the profile reads why there is none.
  AllianceWar::AskFighterProfile(id, WhileOpen(show),
                                 onShown ? AllianceWar::OnError() : IgnoreRefusal);
}

std::string BattleReportPlayerElement::ShownName() const {
  return roleData ? "[" + roleData->ServerName + "] " + roleData->Name : "";
}

void BattleReportElement::Show(const Ptr<BattleReport>& report, std::array<int32_t, 2> winStreaks) {
  battleReport = report;
  size_t own = OwnPlaceIn(*report);
  for (size_t cell = 0; cell < 2; ++cell) {
    playerElements[cell]->Init(RoleIdAt(*report, cell ^ own));
    debuffIcons[cell]->SetActive(winStreaks[cell ^ own] >= kWinsOfStreak);
  }
  winIcon->SetActive(IsBattleWin());
  loseIcon->SetActive(HasWonAt(*report, 1 - own));
  replayBtn->OnClick([this] { OnClickReplay(); });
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
    playerElements[1]->Init(RoleIdAt(*battleReport, 1 - OwnPlaceIn(*battleReport)),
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

void BattleReportStreakElement::Show(const std::string& roleId, int32_t enemyDestroyed) {
  auto show = [this, enemyDestroyed](const Ptr<RoleDetailInfoData>& profile) {
    avatar->ShowFace(*profile);
    messageLabel->SetText(Localize("AllianceWar/aliance_war_combat_streak_des",
                                   Texts::Literal(profile->Name), enemyDestroyed));
  };
  AllianceWar::AskFighterProfile(roleId, WhileOpen(show));
}

void BattleReportMessageElement::Show(bool isWon) {
  messageLabel->SetText(Localize(isWon ? "AllianceWar/lane_won" : "AllianceWar/lane_lost"));
  winIcon->SetActive(isWon);
  loseIcon->SetActive(!isWon);
}

template <class Row>
Row* BattleReportPanel::AddOnTop(int32_t lane) {
  Row* row = AllianceWar::AddRow<Row>(laneContainers[lane]);
  row->node->SetFirst();
  emptyStates[lane]->SetActive(false);
  return row;
}

void BattleReportPanel::OnStart() {
  EventManager::PushEventClickBattleReport();
  laneToggles->SetSelectedIndex(laneIndex);
  Asks(Commands::ServerWarGetWarReport, [this](const Ptr<MatchReport>& reply) {
    MatchReport match = reply ? *reply : MatchReport();
    ShowReports(0, match.top);
    ShowReports(1, match.mid);
    ShowReports(2, match.bot);
    Commands::ServerWarGetCurrentBattle(
        WhileOpen([this](const Ptr<CurrentBattle>& battles) { ShowOutcomes(battles); }));
  });
}

void BattleReportPanel::ShowReports(int32_t lane, const List<Ptr<BattleReport>>& reports) {
  laneContainers[lane]->DestroyChildren();
  emptyStates[lane]->SetActive(true);
  std::map<std::string, int32_t> wins;
  for (auto& report : reports) {
    bool isDecided = HasWonAt(*report, 0) || HasWonAt(*report, 1);
    int32_t run = isDecided ? ++wins[report->WinnerId] : 0;
    AddOnTop<BattleReportElement>(lane)->Show(
        report, {wins[RoleIdAt(*report, 0)], wins[RoleIdAt(*report, 1)]});
    if (run >= kWinsOfStreak)
      AddOnTop<BattleReportStreakElement>(lane)->Show(report->WinnerId, run);
  }
}

void BattleReportPanel::ShowOutcomes(const Ptr<CurrentBattle>& battles) {
  for (int32_t lane = 0; lane < kLaneCount; ++lane) {
    auto battle = AllianceWar::BattleOfLane(battles, lane);
    if (battle && (battle->LiveCount == 0 || battle->OpponentLiveCount == 0))
      AddOnTop<BattleReportMessageElement>(lane)->Show(battle->LiveCount != 0);
  }
}
