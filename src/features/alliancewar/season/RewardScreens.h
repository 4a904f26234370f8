#pragma once

#include "features/alliancewar/season/RankingRows.h"
#include "records/guild/AllianceWarRewards.h"
#include "ui/UIContext.h"
#include "ui/UIManager.h"

// Opens another screen, then closes this one.
template <class Context>
void ReplaceWith(UIView& screen) {
  UIManager::Instance().Open<Context>();
  screen.Close();
}

// The tiers that the game's table has for one kind of reward and one medal.
class WarRewardTiers : public ElementHost {
  COMPONENT(WarRewardTiers, ElementHost, type, medal)
 protected:
  void OnStart() override;

 private:
  WarRewardType type = {};
  int32_t medal = 1;

  ListOf<RewardItemRanking> tiers{this, "tiers"};
};

// The three screens below are the tabs of one window. Each has buttons for the other two.
class WarRewardWindow : public UIView {
  COMPONENT_BASE(WarRewardWindow, UIView)
 protected:
  void OnStart() override;

 private:
  Element<Button> AllianceRewardBtn{this, "AllianceRewardBtn", true};
  Element<Button> PersonalRewardBtn{this, "PersonalRewardBtn", true};
  Element<Button> BattleRewardBtn{this, "BattleRewardBtn", true};
};

class UnionAWAllianceRewardUIView : public WarRewardWindow {
  COMPONENT(UnionAWAllianceRewardUIView, WarRewardWindow)
};
SCREEN(UnionAWAllianceRewardUI, .Layer = UILayer::Top)

class UnionAWPersonalRewardUIView : public WarRewardWindow {
  COMPONENT(UnionAWPersonalRewardUIView, WarRewardWindow)
};
SCREEN(UnionAWPersonalRewardUI, .Layer = UILayer::Top)

class UnionAWBattleRewardUIView : public WarRewardWindow {
  COMPONENT(UnionAWBattleRewardUIView, WarRewardWindow)
 protected:
  void OnStart() override;

 private:
  Element<RewardCells> win{this, "contentRewardWin"}, lose{this, "contentRewardLose"};
};
SCREEN(UnionAWBattleRewardUI, .Layer = UILayer::Top)
