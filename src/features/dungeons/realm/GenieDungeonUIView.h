/*
 * Declares the realm's main screen, which keeps the realm's config in one field and combines it
 * with the day's tries to show what is left.
 */
#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/common/RewardCells.h"

struct GenieDungeonConfig;

// The secret realm: a few fights a day against a boss that only counts the damage.
class GenieDungeonUIView : public UIView {
  COMPONENT(GenieDungeonUIView, UIView)
 public:
  bool isShowingToast = false;
  void toastDismissed() { isShowingToast = false; }

 protected:
  void OnStart() override;

 private:
  // Reads realm, so it may be called only once OnStart has found it.
  int32_t FightsLeft() const;
  void ShowFightsLeft();
  void ShowTimeLeft();
  void StartFight();

  Element<Button> BattleBtn{this, "BattleBtn"}, CloseBtn{this, "CloseBtn"};
  Element<Button> RankRewardBtn{this, "RankRewardBtn"}, RankDailyBtn{this, "RankDailyBtn"};
  Element<Text> LevelName{this, "LevelName"}, TimeText{this, "TimeText"};
  Element<Text> ChallengeTimeText{this, "ChallengeTimeText"};
  Element<SkeletonGraphic> Monster{this, "Monster"};
  Element<RewardCells> RewardProps{this, "RewardProps"};
  // Null until OnStart, which closes the screen when there is no such config.
  Ptr<GenieDungeonConfig> realm;
};

SCREEN(GenieDungeonUI)
