#pragma once

#include "engine/anim/Figures.h"
#include "features/alliancewar/lanes/BattleReportPanel.h"
#include "ui/widgets/Countdown.h"

class AWTower : public ElementHost {
  COMPONENT(AWTower, ElementHost)
 public:
  void SetAnimTowerCollapsed();  // it falls only once
  void SetSmallAnimGetAttack();

 private:
  bool hasFallen = false;
  Element<SkeletonGraphic> skeletonAnimation{this, "skeletonAnimation"};
};

// Between the two towers of a lane: how many still stand on either side, or who has won.
class AWCombatSign : public ElementHost {
  COMPONENT(AWCombatSign, ElementHost, LaneIndex)
 public:
  void BeginPolling() {
    if (!poll.Running()) poll = Start(Poll());
  }
  void ShowWon() { SetActive(win); }

 protected:
  void OnStart() override;

 private:
  Routine Poll();
  void UpdateUI();
  void ShowStanding(const BattleReport& battle);
  void SetActive(Node* state);
  void OpenCombatInfor();

  RoutineHandle poll;
  int32_t LaneIndex = 0;
  int32_t numLive = 0, numOpponentLive = 0;
  Element<Node> combat{this, "combat"}, win{this, "win"}, lose{this, "lose"};
  Element<Text> txtRatio{this, "txtRatio"};
  Element<AWTower> allianceTower{this, "allianceTower"}, opponentTower{this, "opponentTower"};
};

// The fight that goes on in a lane, and the time until the next.
class CombatMessagePanel : public WarPanel {
  COMPONENT(CombatMessagePanel, WarPanel)
 public:
  void Show(int32_t lane, const BattleReport& battle);

 private:
  void ShowFight(const BattleReport& battle);
  void Refresh();

  int32_t laneIndex = 0;
  Element<Text> titleLabel{this, "titleLabel"};
  Element<Countdown> countDownLabel{this, "countDownLabel"};
  Element<BattleReportPlayerElement> playerElements[2] = {{this, "ownCell"}, {this, "enemyCell"}};
  Element<Button> infoBtn{this, "infoBtn"};
};
