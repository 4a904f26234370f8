#pragma once

#include "ui/common/RewardUIView.h"

struct AssertUpdate;
struct BattleData;

// Shows what a sweep, a box or the wheel has brought.
class WorldBossGetRewardUIView : public RewardUIView {
  COMPONENT(WorldBossGetRewardUIView, RewardUIView)
 public:
  void OnShow(List<Ptr<AssertUpdate>> rewards);

 protected:
  void FillCell(PropsUI& cell, const BattleReward& reward) const override;
};

SCREEN(WorldBossGetRewardUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false,
       .Queues = true, .Kind = ScreenKind::Gain)

// Ends a fight against the world boss. The battle screen closes with it.
class WorldBossBattleAccountUIView : public RewardUIView {
  COMPONENT(WorldBossBattleAccountUIView, RewardUIView)
 public:
  void OnShow(List<Ptr<AssertUpdate>> rewards, int64_t damage, int64_t bestDamage);

 protected:
  void FillCell(PropsUI& cell, const BattleReward& reward) const override;

 private:
  Element<Node> damagePanel{this, "damagePanel"};
  Element<Text> txtDamage{this, "txtDamage"}, txtDamageHistory{this, "txtDamageHistory"};
};

SCREEN(WorldBossBattleAccountUI, .Layer = UILayer::Top, .ScreenFillRate = 0,
       .HideDragonGrid = false, .Kind = ScreenKind::Gain)

// Opens the result of a fight against the world boss.
WorldBossBattleAccountUIContext* ShowWorldBossResult(const BattleData& fight);
