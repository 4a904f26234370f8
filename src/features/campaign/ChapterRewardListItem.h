#pragma once

#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "ui/common/RewardList.h"

struct PropsConfig;

// A reward for having come so far, in the campaign or the tower.
struct Milestone {
  int32_t id = 0;
  std::string title;
  RewardList items;
  Ptr<PropsConfig> piece;  // the item that describes a piece of equipment, if there is one
  bool isReached = false, isClaimed = false;

  bool CanBeClaimed() const { return isReached && !isClaimed; }
  int32_t RowId() const { return id; }
};

// A row of a list of milestones: <MilestoneRow name="item"/>, shown through ListOf. The screen
// connects its button "GetBtn".
class ChapterRewardListItem : public ElementHost {
  COMPONENT(ChapterRewardListItem, ElementHost)
 public:
  void Show(const Milestone& milestone);

 private:
  void ShowCells(const Milestone& milestone);

  Element<Text> ContentText{this, "ContentText"};
  Element<Button> GetBtn{this, "GetBtn"};
  Element<Node> UndoneBtn{this, "UndoneBtn"}, GotTips{this, "GotTips"}, Content{this, "Content"};
};
