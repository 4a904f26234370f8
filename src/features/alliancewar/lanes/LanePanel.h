#pragma once

#include "engine/base/EventBus.h"
#include "engine/ui/Button.h"
#include "features/alliancewar/lanes/WarPanel.h"

// On the war map, one for each lane and side.
class LaneButton : public ElementHost {
  COMPONENT(LaneButton, ElementHost, isEnemyLane, laneIndex)
 public:
  void ShowInPhase(AllianceWarPhaseType phase);

 protected:
  void OnStart() override;

 private:
  void ShowCount();
  void OnClick();

  bool isEnemyLane = false;
  int32_t laneIndex = 0;
  Element<Text> memberCountLabel{this, "memberCountLabel"};
};

// A member of a lane, whom an officer can move up and down.
class LaneElement : public WarFighterCard {
  COMPONENT(LaneElement, WarFighterCard)
 public:
  static constexpr Event<> E_LANE_UPDATE{"event_lane_update"};

  std::string roleId;

  void Show(const std::string& id, bool isEnemyLane, bool mayMove);

 private:
  void Move(int32_t places);
  void ShowPlace();

  bool hasArrows = false;
  Element<Text> indexLabel{this, "indexLabel"};
  Element<Button> upBtn{this, "upBtn"}, downBtn{this, "downBtn"};
  Element<Node> ownMark{this, "ownMark"}, hiddenMark{this, "hiddenMark"};
};

// Lists a lane. Members join it in the preparation, and officers rearrange it in the adjustment.
class LanePanel : public WarPanel {
  COMPONENT(LanePanel, WarPanel)
 public:
  bool isEnemyLane = false;
  int32_t laneIndex = 0;

  // In the order that an officer has arranged.
  std::vector<std::string> ShownIds() const;

 protected:
  void OnStart() override;

 private:
  void ShowLane();
  void FollowLane();
  void FollowMembers();
  Routine Join();
  Routine Save();

  std::vector<std::string> knownIds;  // in the server's order
  Element<Text> titleLabel{this, "titleLabel"};
  Element<Node> container{this, "container"}, emptyState{this, "emptyLane"};
  Element<Node> adminBtns{this, "adminBtns"}, joinLaneBtns{this, "joinLaneBtns"};
  Element<Node> joinDeactivedBtn{this, "joinDeactivedBtn"};
  Element<Button> joinBtn{this, "joinBtn"}, saveBtn{this, "saveBtn"};
  Element<Button> changeLaneBtn{this, "changeLaneBtn"}, adjustBtn{this, "adjustBtn"};
};
