/*
 * Holds the promotion record between OnShow, which stores it, and OnStart, which draws from it.
 * The record carries the ids of both ranks, so the screen does not need the player's current
 * record to name them.
 */
#pragma once

#include "engine/ui/Button.h"
#include "field/ranks/JinshengTitleView.h"
#include "ui/UIContext.h"

struct UpgradeTask;

// Celebrates a promotion. Its record describes the rank that was left.
class BreakThroughSuccessUIView : public UIView {
  COMPONENT(BreakThroughSuccessUIView, UIView)
 public:
  // A null record is accepted; OnStart then skips the rank texts.
  void OnShow(Ptr<UpgradeTask> rank) { data = std::move(rank); }

 protected:
  void OnStart() override;

 private:
  void ShowRanks();
  void LoadHero();

  Ptr<UpgradeTask> data;
  Element<Button> BgBtn{this, "BgBtn"};
  Element<Text> RewardCountOld{this, "RewardCountOld"}, RewardCountNew{this, "RewardCountNew"};
  Element<JinshengTitleView> jinshengTitleView{this, "JinshengTitleView"};
  Element<Node> PrebHolder{this, "PrebHolder"};
};

SCREEN(BreakThroughSuccessUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false,
       .Kind = ScreenKind::Gain)
