#pragma once

#include <deque>

#include "engine/ui/Button.h"
#include "features/guildboss/BossArena.h"
#include "ui/UIContext.h"
#include "ui/widgets/Countdown.h"

struct UnionBossData;

// The guild boss: its level and health, the player's tries, and the replay of each challenge.
class UnionBossMainUIView : public UIView {
  COMPONENT(UnionBossMainUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void BindButtons();
  void updateUI();
  void TakeNewRecord(const Ptr<UnionBossData>& boss);
  void ShowTries();
  void onAddBtnClick();
  void AddTries(int32_t count);

  void Challenge();
  Routine Replay();
  void battleEnd();
  void Restore();
  void SlidePanels(bool away);

  Element<UnionBossArena> arena{this, "arena"};
  Element<Button> StartBtn{this, "StartBtn"}, SkipBtn{this, "SkipBtn"};
  Element<Button> RankBtn{this, "RankBtn"}, RecordBtn{this, "RecordBtn"};
  Element<Button> RewardBtn{this, "RewardBtn"}, PackBtn{this, "PackBtn"};
  Element<Button> AddTimesBtn{this, "AddTimesBtn"};
  Element<Node> TopRoot{this, "TopRoot"}, BottomRoot{this, "BottomRoot"};
  Element<Node> TouchShield{this, "TouchShield"};  // covers all but the skip button
  Element<Text> TotalDamageText{this, "TotalDamageText"};
  Element<Text> ChallengeTimesText{this, "ChallengeTimesText"};
  Element<Countdown> TimeText{this, "TimeText"};

  Ptr<UnionBossData> data;
  // The first is being replayed or has its result open. A slow server may answer a second challenge
  // meanwhile, which then waits.
  std::deque<Ptr<UnionBossBattleData>> fights;
  RoutineHandle replay;
};

SCREEN(UnionBossMainUI, .Layer = UILayer::Middle)
