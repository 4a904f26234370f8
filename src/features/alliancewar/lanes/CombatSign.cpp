#include "features/alliancewar/lanes/CombatSign.h"

#include <algorithm>

#include "data/EventManager.h"
#include "features/alliancewar/season/InformationScreens.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Localize.h"
#include "net/Asker.h"
#include "net/commands/AllianceWar.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(AWTower)
COMPONENT_SOURCE(AWCombatSign)
COMPONENT_SOURCE(CombatMessagePanel)

namespace {

constexpr int64_t kSecondsOfFight = 60;

}  // namespace

void AWTower::SetAnimTowerCollapsed() {
  if (!std::exchange(hasFallen, true)) skeletonAnimation->State().Play(0, "burn_bigup", false);
}

void AWTower::SetSmallAnimGetAttack() {
  if (hasFallen) return;
  skeletonAnimation->State().Play(0, "burn_small", false);
  skeletonAnimation->State().Queue(0, "idle", true);
}

Routine AWCombatSign::Poll() {
  UpdateUI();
  co_await Seconds(2);
  while (true) {
    UpdateUI();
    co_await Seconds(5);
  }
}

void AWCombatSign::UpdateUI() {
  auto show = [this](const Ptr<CurrentBattle>& battles) {
    if (auto battle = AllianceWar::BattleOfLane(battles, LaneIndex)) ShowStanding(*battle);
  };
  AskedBy poll(Asker::Poll);
  Commands::ServerWarGetCurrentBattle(WhileOpen(show));
}

void AWCombatSign::ShowStanding(const BattleReport& battle) {
  if (battle.LiveCount == 0) {
    SetActive(lose);
    return allianceTower->SetAnimTowerCollapsed();
  }
  if (battle.OpponentLiveCount == 0) {
    SetActive(win);
    return opponentTower->SetAnimTowerCollapsed();
  }
  SetActive(combat);
  if (battle.LiveCount < numLive) {
    allianceTower->SetSmallAnimGetAttack();
  } else if (battle.OpponentLiveCount < numOpponentLive) {
    opponentTower->SetSmallAnimGetAttack();
  }
  numLive = battle.LiveCount;
  numOpponentLive = battle.OpponentLiveCount;
  txtRatio->SetText(
      Format("<color=#4A8DFF>{0}</color> : <color=#FF5950>{1}</color>", numLive, numOpponentLive));
}

void AWCombatSign::SetActive(Node* state) {
  for (Node* each : {combat.Get(), win.Get(), lose.Get()}) each->SetActive(each == state);
}

void AWCombatSign::OnStart() {
  combat->Get<Button>()->OnClick([this] { OpenCombatInfor(); });
}

void AWCombatSign::OpenCombatInfor() {
  Commands::ServerWarGetCurrentBattle(WhileOpen([this](const Ptr<CurrentBattle>& battles) {
    auto battle = AllianceWar::BattleOfLane(battles, LaneIndex);
    if (!battle || WarPanel::IsAnyOver(node)) return;
    ShowStanding(*battle);
    if (battle->LiveCount > 0 && battle->OpponentLiveCount > 0)
      WarPanel::Spawn<CombatMessagePanel>(node)->Show(LaneIndex, *battle);
  }));
}

void CombatMessagePanel::Show(int32_t lane, const BattleReport& battle) {
  laneIndex = lane;
  titleLabel->SetText(AllianceWar::LaneTitle(lane));
  infoBtn->OnClick([this] {
    UIManager::Instance().Open<UnionAWRemindCombatUIContext>();
    OnClickClose();
  });
  countDownLabel->format = [](int64_t left) {
    return "<color=#7bb836>" + Utils::TimeToString(std::max<int64_t>(left - 1, 0)) + "</color>";
  };
  ShowFight(battle);
  Asks(AsPoll([this] { Refresh(); }));
}

void CombatMessagePanel::ShowFight(const BattleReport& battle) {
  for (size_t cell = 0; cell < 2; ++cell)
    playerElements[cell]->Init(battle, cell ^ AllianceWar::OwnPlaceIn(battle));
  int64_t secondsLeft = battle.startAt + kSecondsOfFight - Time::UnixSeconds();
  countDownLabel->RunFor(secondsLeft, [this] {
    EventManager::PushEventCompleteMatch();
    Pages::Outdate();
  });
  if (secondsLeft < 1) Utils::DelayInvoke(this, 1, Pages::Outdate);
}

void CombatMessagePanel::Refresh() {
  Commands::ServerWarGetCurrentBattle(WhileOpen([this](const Ptr<CurrentBattle>& battles) {
    auto battle = AllianceWar::BattleOfLane(battles, laneIndex);
    if (!battle) return;
    // No fight follows in a lane that is decided.
    if (battle->LiveCount == 0 || battle->OpponentLiveCount == 0) return OnClickClose();
    ShowFight(*battle);
  }));
}
