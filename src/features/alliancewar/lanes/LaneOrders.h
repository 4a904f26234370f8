#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "features/alliancewar/lanes/LanePanel.h"
#include "features/alliancewar/lanes/WarPanel.h"

// A member whose row unfolds to offer the other lanes.
class LaneAdjustElement : public WarFighterCard {
  COMPONENT(LaneAdjustElement, WarFighterCard)
 public:
  std::string roleId;
  int32_t currentLaneIndex = 0, originLaneIndex = 0;

  void Show(const std::string& id, int32_t place, int32_t laneIndex);

 private:
  void ChooseLane(int32_t laneIndex);

  Element<Text> indexLabel{this, "indexLabel"}, choiceLabel{this, "choiceLabel"};
  Element<Button> downBtn{this, "downBtn"}, cancelBtn{this, "cancelBtn"};
  Element<Button> laneBtns[kLaneCount] = {
      {this, "laneBtn0"}, {this, "laneBtn1"}, {this, "laneBtn2"}};
  Element<Node> extendedRegion{this, "extendedRegion"};
};

// Where an officer sends members of a lane to the ends of others. The lane's panel below follows.
class LaneAdjustPanel : public WarPanel {
  COMPONENT(LaneAdjustPanel, WarPanel)
 public:
  void Show(LanePanel* panel);

 private:
  void ShowLane();
  Routine Save();

  Ref<LanePanel> lane;
  Element<Text> titleLabel{this, "titleLabel"};
  Element<Node> container{this, "container"};
  Element<Button> saveBtn{this, "saveBtn"};
};

// Where an officer swaps a whole lane with another.
class ChangeLanePanel : public WarPanel {
  COMPONENT(ChangeLanePanel, WarPanel)
 public:
  void Show(int32_t lane);

 private:
  int32_t ChosenLane() const;  // -1 for none
  Routine Swap();

  int32_t currentIndex = 0;
  Element<Text> question{this, "question"};
  Element<Toggle> laneToogles[kLaneCount] = {
      {this, "laneToggle0"}, {this, "laneToggle1"}, {this, "laneToggle2"}};
  Element<Button> confirmBtn{this, "confirmBtn"};
};
