/*
 * Declares the trial's tab, which joins a task list with a row of point targets. Its owner passes
 * data in through SetData and SetTarget, and the reply to a claim takes the same way.
 */
#pragma once

#include <array>

#include "features/events/EventTaskList.h"

struct SevenDayActivityData;
struct TrialTargetConfig;

// The trial's tasks, below the five targets that their points reach.
class NewbieActivityTabView : public ElementHost {
  COMPONENT(NewbieActivityTabView, ElementHost)
 public:
  void SetData(const List<Ptr<SevenDayActivityTaskItemData>>& data) { tasks->SetData(data); }
  // `targetReward` is keyed by the id of the target's config row, not by its place among the
  // cells.
  void SetTarget(int32_t targetProgress, const Map<int32_t, bool>& targetReward);

 protected:
  void OnBind() override;

 private:
  std::function<void(const Ptr<SevenDayActivityData>&)> AfterClaim();

  Element<EventTaskList> tasks{this, "tasks"};
  Element<Node> targets{this, "targets"};
  Element<Text> PointText{this, "PointText"};
  Element<Slider> TargetProgressBar{this, "TargetProgressBar"};
  // A cell's index is also that of its config row.
  std::array<Element<BackpackGoodsItem>, 5> Rewards{{{this, "Target1"},
                                                     {this, "Target2"},
                                                     {this, "Target3"},
                                                     {this, "Target4"},
                                                     {this, "Target5"}}};
};
