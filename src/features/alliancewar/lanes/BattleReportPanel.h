#pragma once

#include <array>
#include <string>
#include <utility>

#include "engine/ui/Button.h"
#include "features/alliancewar/lanes/WarPanel.h"
#include "ui/widgets/Tabs.h"

struct PvPBattleData;

// One of the two fighters of a fight.
class BattleReportPlayerElement : public WarFighterCard {
  COMPONENT(BattleReportPlayerElement, WarFighterCard)
 public:
  Ptr<RoleDetailInfoData> roleData;  // none until it has arrived

  // Asks for the profile; the callback runs once it is shown.
  void Init(const BattleReport& report, size_t place, std::function<void()> onShown = {});
  std::string ShownName() const;

 private:
  std::string roleId;
};

// A fight, with the own guild's fighter on the left.
class BattleReportElement : public ElementHost {
  COMPONENT(BattleReportElement, ElementHost)
 public:
  // The fighters' wins so far are in the order of the report.
  void Show(const Ptr<BattleReport>& report, std::array<int32_t, 2> winStreaks);

 protected:
  void OnStart() override;

 private:
  bool IsBattleWin() const;
  void OnClickReplay();
  void Replay(const Ptr<PvPBattleData>& fight);

  Ptr<BattleReport> battleReport;
  Element<BattleReportPlayerElement> playerElements[2] = {{this, "ownCell"}, {this, "enemyCell"}};
  Element<Node> debuffIcons[2] = {{this, "ownStreak"}, {this, "enemyStreak"}};
  Element<Node> winIcon{this, "winIcon"}, loseIcon{this, "loseIcon"};
  Element<Button> replayBtn{this, "replayBtn"};
};

// Tells of a fighter who has won three times or more.
class BattleReportStreakElement : public ElementHost {
  COMPONENT(BattleReportStreakElement, ElementHost)
 public:
  void Show(const BattleReport& report, int32_t enemyDestroyed);

 private:
  std::pair<std::string, int32_t> shown;
  Element<RoleDetailManager> avatar{this, "avatar"};
  Element<Text> messageLabel{this, "messageLabel"};
};

// Tells that a lane is decided.
class BattleReportMessageElement : public ElementHost {
  COMPONENT(BattleReportMessageElement, ElementHost)
 public:
  void Show(bool isWon);

 private:
  Element<Text> messageLabel{this, "messageLabel"};
  Element<Node> winIcon{this, "winIcon"}, loseIcon{this, "loseIcon"};
};

// The fights of the three lanes, the newest on top.
class BattleReportPanel : public WarPanel {
  COMPONENT(BattleReportPanel, WarPanel)
 public:
  int32_t laneIndex = 0;

 protected:
  void OnStart() override;

 private:
  // Returns the row above the one that was shown last.
  template <class Row>
  Row* NextRow(int32_t lane);
  void RemoveRowsAbove(int32_t lane, int32_t count);
  void ShowMatch(const Ptr<MatchReport>& reply);
  void ShowReports(int32_t lane, const List<Ptr<BattleReport>>& reports);
  void ShowOutcomes(const Ptr<CurrentBattle>& battles);

  int32_t rowCounts[kLaneCount] = {};  // how many rows the latest reports have filled so far
  Element<TabBarGroup> laneToggles{this, "laneToggles"};
  Element<Node> laneContainers[kLaneCount] = {
      {this, "reports0"}, {this, "reports1"}, {this, "reports2"}};
  Element<Node> emptyStates[kLaneCount] = {{this, "empty0"}, {this, "empty1"}, {this, "empty2"}};
};
