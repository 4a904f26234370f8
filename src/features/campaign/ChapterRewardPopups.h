#pragma once

#include "engine/ui/Text.h"
#include "ui/common/PropsUI.h"
#include "ui/common/RewardCells.h"

struct ChapterRewardConfig;

// Tells what a box on the chapter map holds.
class AdventureRewardsUIView : public UIView {
  COMPONENT(AdventureRewardsUIView, UIView)
 public:
  void OnShow(Ptr<ChapterRewardConfig> reward);

 protected:
  void OnStart() override;

 private:
  Element<Text> TipsText{this, "TipsText"};
  Element<RewardCells> Rewards{this, "Rewards"};
  Ptr<ChapterRewardConfig> data;
};

SCREEN(AdventureRewardsUI, .Layer = UILayer::Bottom)

// Reveals the chapter reward that a victory has reached. It is claimed in the list, not here.
class ChapterReward2UIView : public UIView {
  COMPONENT(ChapterReward2UIView, UIView)
 public:
  void OnShow(Map<int32_t, int32_t> counts);

 protected:
  void OnStart() override;

 private:
  Element<PropsUI> props{this, "PropsItem"};
  Map<int32_t, int32_t> rewards;  // counts by item id
};

SCREEN(ChapterReward2UI, .Layer = UILayer::Top, .Kind = ScreenKind::Gain)
