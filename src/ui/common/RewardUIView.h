#pragma once

#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"
#include "ui/common/RewardList.h"

// What a reward pop-up is opened with.
struct RewardNotice {
  std::string title;  // "Congratulations" when it is left out
  List<Ptr<BattleReward>> rewards;
  bool autoClose = false;  // a short list, after a countdown of three seconds
  float closeDelay = 0;    // seconds in which taps don't close it
  FIELDS(title, rewards, autoClose, closeDelay)
};

// Shows what the player has received, until a tap or the end of its countdown.
class RewardUIView : public UIView {
  COMPONENT(RewardUIView, UIView)
 public:
  std::function<void()> CloseAction;

  bool OnCloseTap() override;

 protected:
  void OnShow(RewardNotice received);
  void OnStart() override;
  virtual void FillCell(PropsUI& cell, const BattleReward& reward) const;
  virtual std::string TapHint() const;

 private:
  void ShowCells();
  Routine CountDown();
  void CloseBtnClick();

  Element<Node> propsContainer{this, "PropsItemContainer"};
  Element<PropsUI> PropObject{this, "PropObject"};
  Element<Text> TitleText{this, "TitleText"}, AutoCloseText{this, "AutoCloseText"};
  RewardNotice notice;
  bool canClose = true;
};

SCREEN(RewardUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false,
       .Queues = true, .Kind = ScreenKind::Gain)

// The same for what drops on the battlefield.
class RewardDropUIView : public RewardUIView {
  COMPONENT(RewardDropUIView, RewardUIView)
 protected:
  void FillCell(PropsUI& cell, const BattleReward& reward) const override;
  std::string TapHint() const override;
};

SCREEN(RewardDropUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .Queues = true,
       .Kind = ScreenKind::Gain)

// Opens the usual pop-up, which waits for a tap. Without a title it congratulates.
void ShowRewards(const RewardList& rewards, const std::string& title = "");
// The same, but a short list also closes by itself after three seconds.
void ShowRewardsBriefly(const RewardList& rewards);
