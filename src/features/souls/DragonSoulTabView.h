/*
 * Declares the view of the soul altar and the state that its animations share. Two routines can
 * run side by side: one plays an animation sequence, the other waits to open the dialog about the
 * pending part. The flags decide whether reload events may redraw, whether the automatic mode
 * rests, and whether an activation has cells to draw.
 */
#pragma once

#include <vector>

#include "engine/anim/Figures.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Slider.h"
#include "features/souls/SoulCells.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/PriceLabel.h"

// The altar with the worn parts around it. It draws and animates; BuildDragonSoulAuto sends the
// requests.
class DragonSoulTabView : public UIView {
  COMPONENT(DragonSoulTabView, UIView)
 protected:
  void OnActivate() override;
  void OnStart() override;
  void OnDeactivate() override;

 private:
  void Subscribe();
  void ShowTab();
  void updateUI();
  void SetNewItem();
  void updateSoulLabel();
  void updateAttr();
  void UpdateLevel();
  void UpdateExp(bool animated);
  void ShowSwitch();
  bool IsAutoModeResting() const;
  void updateRightText(int32_t card);

  void UpgradeBtnClick();
  void AutoBtnClick();
  void AutoAction();
  void RemindOfArousal(std::function<void()> build);
  bool CheckTemp();
  // A second call replaces a question that is still waiting.
  void AskAfter(double seconds);
  Routine AskInTurn(double seconds);
  void ShowOpenDialog();

  void OpenAction(Souls::Outcome outcome);
  // Cuts a running animation short and starts the new one; while the tab is inactive it does
  // nothing.
  void Animate(Routine steps);
  Routine RunAnimation(Routine steps);
  void StopAnimation();
  Routine GenerateNewSoul(Souls::Part part);
  Routine PlayReplaceAnim(Souls::Part part);
  Routine PlaySell();

  Element<DragonSoulItem> NewItem{this, "NewItem"};
  Element<Node> slots{this, "slots"}, noMainSoul{this, "noMainSoul"};
  Element<SkeletonGraphic> AutoSkel{this, "AutoSkel"}, RefreshSkel{this, "RefreshSkel"},
      altar{this, "altar"};
  Element<Button> TipsBtn{this, "TipsBtn"}, AutoBtn{this, "AutoBtn"}, ArouseBtn{this, "ArouseBtn"},
      UpgradeBtn{this, "UpgradeBtn"}, LockingClickBtn{this, "LockingClickBtn"};
  Element<Node> autoLock{this, "autoLock"}, autoSign{this, "autoSign"};
  Element<PriceLabel> cost{this, "cost"};
  Element<Slider> ProgressBar{this, "ProgressBar"};
  Element<Text> ProgressText{this, "ProgressText"}, UpgradeText{this, "UpgradeText"},
      AutoText{this, "AutoText"}, SoulLevelText{this, "SoulLevelText"};
  ListOf<MainSoulLabel> MainSoulLabelContainer{this, "MainSoulLabelContainer"};

  std::vector<Ref<DragonSoulItem>> SoulItems;
  // The resting place of NewItem, read in OnStart() before the animations move it.
  Vec2 CenterLocalPos4NewSoul;
  Souls::Part TempData;   // the part that was last shown as pending
  bool isPutOff = false;  // the player has closed the question about the pending part
  bool isStarted = false, isAnimating = false;
  // Durations are divided by it, so it has to stay above zero.
  float TimeScale = 1;
  RoutineHandle animation, question;
  // Kept so that a new amount can stop the bar's earlier slide, which would go on overwriting the
  // value.
  Tween expTween;
};

// The screen that holds the tab.
class DragonSoulUIView : public UIView {
  COMPONENT(DragonSoulUIView, UIView)
};

SCREEN(DragonSoulUI, .ScreenFillRate = 100)
