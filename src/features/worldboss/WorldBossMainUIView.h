/*
 * Declares the main screen of the world boss, whose elements are bound by name to nodes of the
 * layout, so a renamed node has to be renamed here too. The redrawing is split into separate steps
 * for the boss, its state, the ranking, the reward box and the tries. The bar's filling is a
 * static function that works from its arguments alone.
 */
#pragma once

#include "features/worldboss/WorldBossWidgets.h"
#include "net/Command.h"
#include "ui/widgets/GeneralSkeleton.h"

struct BattleData;

// The world boss in its lair, with the day's best players, the damage targets and the tries.
class WorldBossMainUIView : public UIView {
  COMPONENT(WorldBossMainUIView, UIView)
 public:
  void NotifyVisible(bool visible) override;

  // How far the bar through the four targets is filled. It begins at the first one.
  static float ProgressOf(int64_t damage, const List<Ptr<WorldBossTargetConfig>>& targets);

 protected:
  void OnStart() override;
  void Dispose() override;

 private:
  void BindButtons();
  void Subscribe();
  static void ShowFight(const Ptr<BattleData>& record);
  void UpdateBossInfo();
  void UpdateBossState();
  void UpdateSimpleRank();
  void UpdateRewardBox();
  void UpdateChallengeTimes();
  void OnBtnAddFightCountHandler();
  void OnBtnSweepHandler();
  // The parameter types are deduced from the command and from the arguments, and both must agree
  // exactly. Passing an int32_t to a command that takes an int64_t doesn't compile.
  template <class Reply, class... Parameters>
  Routine Spend(const Command<Reply(Parameters...)>& command, Parameters... arguments);

  Element<Canvas> backgroundNear{this, "backgroundNear"};
  Element<Button> btnClose{this, "btnClose"}, btnRankDetail{this, "btnRankDetail"},
      btnRank{this, "btnRank"}, btnReward{this, "btnReward"}, btnTurntable{this, "btnTurntable"},
      btnAddFightCount{this, "btnAddFightCount"}, btnSweep{this, "btnSweep"},
      btnChallenge{this, "btnChallenge"};
  Element<Node> bossTarget{this, "bossTarget"}, bossTemplate{this, "bossTemplate"},
      noRanks{this, "noRanks"};
  Element<Text> txtBossState{this, "txtBossState"}, txtBossName{this, "txtBossName"},
      txtTotalDamage{this, "txtTotalDamage"}, txtFightCount{this, "txtFightCount"},
      txtRemainBuyCount{this, "txtRemainBuyCount"};
  Element<Image> imgProgressBar{this, "imgProgressBar"};
  Element<WorldBossRewardPopPanel> worldBossRewardPopPanel{this, "worldBossRewardPopPanel"};
  // Unlike the elements above, this one isn't bound to a name, so it has to be assigned while the
  // screen runs.
  Ref<GeneralSkeleton> bossSkeleton;
};

SCREEN(WorldBossMainUI, .ScreenFillRate = 100)
