#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"

struct BattleReward;

// Shows what the player has received. A tap closes it, or the end of a countdown. Without a title
// it keeps that of the view file. For `delay` seconds taps do nothing.
class RewardUIView : public UIView {
  COMPONENT(RewardUIView, UIView)
 public:
  std::function<void()> CloseAction;
  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnShow(std::string title, List<Ptr<BattleReward>> received, bool countsDown = true,
              float delay = 0);
  void OnStart() override;

 private:
  void ShowCells();
  Routine CountDown();

  Element<Node> propsContainer{this, "PropsItemContainer"};
  Element<PropsUI> PropObject{this, "PropObject"};
  Element<Text> TitleText{this, "TitleText"}, AutoCloseText{this, "AutoCloseText"};
  Element<ScrollView> scrollRect{this, "ScrollRect"};
  List<Ptr<BattleReward>> rewards;
  bool autoClose = false, canClose = true;
};

SCREEN(RewardUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false)

// The same for what drops on the battlefield.
class RewardDropUIView : public RewardUIView {
  COMPONENT(RewardDropUIView, RewardUIView)
};

SCREEN(RewardDropUI, .Layer = UILayer::Top, .ScreenFillRate = 0)
