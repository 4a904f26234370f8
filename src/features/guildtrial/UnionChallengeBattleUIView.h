#pragma once

#include "battle/stage/BattleHostView.h"
#include "features/guildtrial/LayeredBar.h"

// Replays a fight of the guild trial, with the boss's health as a bar of several layers.
class UnionChallengeBattleUIView : public BattleHostView {
  COMPONENT(UnionChallengeBattleUIView, BattleHostView)
 public:
  void OnShow(Ptr<BattleData> record);

 protected:
  void OnStart() override;

 private:
  void CountHit(int64_t damage);
  void ShowResult();

  Element<LayeredHealthBar> healthBar{this, "HealthBarUI"};
  Element<Text> countText{this, "CountText"};
  Ptr<BattleData> battleData;
  GuildTrial::BossChain bosses;
  int64_t countedDamage = 0;
};

SCREEN(UnionChallengeBattleUI, .Layer = UILayer::Middle, .Kind = ScreenKind::Fight)
