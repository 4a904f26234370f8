#pragma once

#include "battle/results/BattleFailuresUIView.h"
#include "battle/results/BattleSuccessUIView.h"

// What the opener of a result screen does after it has closed. At most one of the two runs.
struct AdventureResultActions {
  OwnedCallback<> NextAction;    // the next level, or the same one again
  OwnedCallback<> CloseAction2;  // back to the preview
};

// The curtain's victory screen.
class AdventureSuccessUIView : public BattleSuccessUIView, public AdventureResultActions {
  COMPONENT(AdventureSuccessUIView, BattleSuccessUIView)
 public:
  void CloseBtnClick() override;
  void NextBtnClick();

 protected:
  void OnStart() override;

 private:
  Element<Button> HideBtn{this, "HideBtn"}, NextBtn{this, "NextBen"};
};

SCREEN(AdventureSuccessUI, .Layer = UILayer::Top, .ScreenFillRate = 100, .Kind = ScreenKind::Gain)

// The curtain's defeat screen, with up to four shortcuts to growing stronger.
class AdventureFailuresUIView : public BattleFailuresUIView, public AdventureResultActions {
  COMPONENT(AdventureFailuresUIView, BattleFailuresUIView)
 public:
  void CloseBtnClick() override;
  void NextBtnClick();
  void OnClickBtnCircle();
  void ShowThatItWasClose();

 protected:
  void OnStart() override;

 private:
  void ConnectShortcut(Button* button, void (AdventureFailuresUIView::*shortcut)());

  Element<Button> HideBtn{this, "HideBtn"}, NextBtn{this, "NextBtn"}, CircleBtn{this, "CircleBtn"};
  Element<Text> advice{this, "advice"};
};

SCREEN(AdventureFailuresUI, .Layer = UILayer::Top, .ScreenFillRate = 100, .Kind = ScreenKind::Gain)
