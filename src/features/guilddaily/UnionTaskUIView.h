/*
 * Declares the guild's task screen with its two kinds of parts, a row for a task and a box for a
 * step of activity. The view hands them records through their Show methods and handles their taps
 * itself, so the parts send no commands.
 */
#pragma once

#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "net/Command.h"
#include "progress/RedPointConst.h"
#include "ui/common/RewardCells.h"
#include "ui/lists/ListOf.h"

struct AssertUpdate;
struct UnionActivityData;
struct UnionData;
struct UnionTaskData;

class UnionTaskListItem : public ElementHost {
  COMPONENT(UnionTaskListItem, ElementHost)
 public:
  void Show(const Ptr<UnionTaskData>& task);

 private:
  Element<Text> TitleText{this, "TitleText"};
  Element<RewardCells> RewardPropContainer{this, "RewardPropContainer"};
  // Show picks among these by the state of the task: to be done, ready to claim, or claimed.
  Element<Node> GoContainer{this, "GoContainer"}, GetContainer{this, "GetContainer"},
      GotContainer{this, "GotContainer"};
  Element<Text> GoContainerTipsText{this, "GoContainerTipsText"},
      GetContainerTipsText{this, "GetContainerTipsText"};
  Element<Slider> progress{this, "progress"};
};

// A box on the activity track: not yet reached, reached, or claimed.
class UnionRewardBox : public ElementHost {
  COMPONENT(UnionRewardBox, ElementHost)
 public:
  void Show(const UnionActivityData& step, int32_t activity);
  // No field keeps the state. The shine that the last Show switched on or off is the answer, so a
  // box must be shown before this is asked.
  bool IsDone() const { return ShineImage->ActiveSelf(); }
  void ShowPreview(bool isShown);

  // Public because the view attaches the tap handler, which needs to know about the other boxes
  // and the panel.
  Element<Button> ClickListener{this, "ClickListener"};

 private:
  Element<Text> ValueText{this, "ValueText"};
  Element<Image> BoxIcon{this, "BoxIcon"};
  Element<Node> CheckIcon{this, "CheckIcon"}, ShineImage{this, "ShineImage"},
      PopupContainer{this, "PopupContainer"};
  Element<RewardCells> RewardCotainer{this, "RewardCotainer"};
};

// The player's daily guild tasks, below the track of today's activity.
class UnionTaskUIView : public UIView {
  COMPONENT(UnionTaskUIView, UIView)
 protected:
  void OnStart() override;
  void Dispose() override;

 private:
  using ClaimCommand = Command<List<Ptr<AssertUpdate>>()>;

  void Load();
  // Needs `guild` to be set, and can be repeated after any change to it.
  void ShowGuild();
  void OnBoxTapped(UnionRewardBox& box);
  void HidePreviews();
  void Go(const UnionTaskData& task);
  // `markClaimed` is a plain function pointer, so a lambda with captures doesn't fit. It gets the
  // stored record once the claim has gone through.
  void Claim(const ClaimCommand& command, void (*markClaimed)(const UnionData&),
             RedPointConst point);

  ListOf<UnionTaskListItem> tasks{this, "tasks"};
  Element<Text> TodayActivityValue{this, "TodayActivityValue"};
  Element<Image> TaskProgressBar{this, "TaskProgressBar"};
  Element<Button> PopupClickPanel{this, "PopupClickPanel"};
  // Box i shows the step at place i of the sorted steps. ShowGuild counts up to kActivitySteps, so
  // there must be at least that many boxes here.
  Element<UnionRewardBox> boxes[5]{{this, "RewardBox0"},
                                   {this, "RewardBox1"},
                                   {this, "RewardBox2"},
                                   {this, "RewardBox3"},
                                   {this, "RewardBox4"}};
  Ptr<UnionData> guild;  // as of the last reply
  // Goes up with each Load, and a reply that carries an older number is ignored.
  int32_t lastRequest = 0;
};

SCREEN(UnionTaskUI)
