#pragma once

#include "engine/ui/Slider.h"
#include "features/backpack/GoodsCells.h"

// A task, or a step of a ladder, as its row shows it.
struct TaskRow {
  enum class State { Claimable, Unfinished, Claimed };

  int64_t id = 0;
  State state = State::Unfinished;
  std::string title = {};
  int64_t done = 0, target = 0;
  RewardList rewards = {};
  bool cellsShowState = false;  // the rewards glow while claimable, and are ticked off afterwards
  int64_t RowId() const { return id; }
};

// Reads a `CanReceive` of the guild war: 0 is not yet earned, 1 ready, and anything else claimed.
TaskRow::State StateOfClaim(int32_t canReceive);

// Claimable rows come first and claimed ones last; within a state the ids ascend.
void SortTaskRows(std::vector<TaskRow>& rows);
// For a claim that takes all that is due. Returns the rows as they are then.
std::vector<TaskRow> MarkDueClaimed(std::vector<TaskRow> rows);

// The view <TaskRow/>. It sends nothing: its list handles the taps on "BtnReceive" and "BtnGo".
class BusinessRechargeItem : public ElementHost {
  COMPONENT(BusinessRechargeItem, ElementHost)
 public:
  void Show(const TaskRow& task);

 private:
  void updateBtns(TaskRow::State state);

  Element<Text> Title{this, "Title"}, BarProText{this, "BarProText"};
  Element<Slider> BarProAmount{this, "BarProAmount"};
  Element<Node> BtnReceive{this, "BtnReceive"}, NodeReceived{this, "NodeReceived"};
  Element<Node> BtnGo{this, "BtnGo", true}, ClaimBtnOff{this, "ClaimBtnOff"};
  Element<GoodsCells> rewards{this, "rewards"};
};
