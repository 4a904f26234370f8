/*
 * Declares the guild trial's main screen and the question it asks before a fight with incomplete
 * inspiration. The main screen holds one server state and a clock derived from it, which are
 * replaced together; the question knows nothing of the trial and only signals the player's
 * consent.
 */
#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "features/guildtrial/TrialRules.h"
#include "ui/UIContext.h"
#include "ui/common/RewardCells.h"

struct BattleData;

// The guild trial: the boss that the guild is at, its inspiration, and the way into a fight.
class UnionChallengeUIView : public UIView {
  COMPONENT(UnionChallengeUIView, UIView)
 public:
  void DoUpdate() override;

 protected:
  void OnStart() override;

 private:
  void BindButtons();
  void Refresh();
  // The one place where data and clock are replaced.
  void TakeState(const Ptr<UnionChallengeData>& state);
  // This method, ShowCounts and ShowTimes use data or the clock unchecked, so a state must have
  // been taken first.
  void ShowBoss();
  void ShowCounts();
  void ShowTimes();
  bool CheckChallengeTime() const;
  void Inspire();
  void Challenge();
  // Expects data to be set; Challenge makes sure of it before either way leads here.
  void StartFight();

  Element<Button> RankBtn{this, "RankBtn"}, RewordBtn{this, "RewordBtn"};
  Element<Button> GuWuBtn{this, "GuWuBtn"}, GuWuDetailBtn{this, "GuWuDetailBtn"};
  Element<Button> ChallengeBtn{this, "ChallengeBtn"};
  Element<SkeletonGraphic> bossFigure{this, "UnionChallengeSkeletonGraphic"};
  Element<RewardCells> RewordContent{this, "RewordContent"};
  Element<Image> HpFill{this, "HpFill"};
  Element<Text> NameText{this, "NameText"}, TopTipsText{this, "TopTipsText"};
  Element<Text> boxesText{this, "BaoxiangCountText"}, healthText{this, "BaoxiangProgressText"};
  Element<Text> bonusText{this, "JiaChengText"}, layersText{this, "DieJiaText"};
  Element<Text> LeftTimeText{this, "LeftTimeText"}, GuWuCountText{this, "GuWuCountText"};
  Element<Text> ChallengeCountText{this, "ChallengeCountText"};

  // Null until the first reply. Button handlers and DoUpdate test it before they use it.
  Ptr<UnionChallengeData> data;
  GuildTrial::Clock clock;
  // In Unix seconds, as last drawn by ShowTimes.
  int64_t shownSecond = 0;
};

SCREEN(UnionChallengeUI)

// Asks whether to fight although the inspiration isn't full.
class UnionChallengeTipsUIView : public UIView {
  COMPONENT(UnionChallengeTipsUIView, UIView)
 public:
  // Passed to CloseThen when the commit button is clicked. Add handlers once the view exists.
  Signal<> OnCommit;

 protected:
  void OnStart() override;

 private:
  Element<Button> CommitBtn{this, "CommitBtn"};
};

SCREEN(UnionChallengeTipsUI)
