#pragma once

#include "features/rankings/Leaderboard.h"

struct PvPRankData;

// The hub of the ranked arena: the leaderboard, and the ways to opponents, log and rewards.
class PvPMainUIView : public UIView {
  COMPONENT(PvPMainUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void updateUI();
  void ShowOwnRank(const PvPRankData& own);

  Element<Button> CloseBtn{this, "CloseBtn"}, ChallengeBtn{this, "ChallengeBtn"};
  Element<Button> LogBtn{this, "LogBtn"}, RewardBtn{this, "RewardBtn"}, HelpBtn{this, "HelpBtn"};
  Element<Leaderboard> board{this, "board"};
  Element<Text> shareName{this, "ShareName"}, shareScore{this, "ShareScore"};
  Element<LevelTitleBar> shareTitle{this, "ShareTitle"};
  Element<RoleDetailManager> shareAvatar{this, "ShareAvatar"};
  int32_t lastRequest = 0;
};

SCREEN(PvPMainUI, .ScreenFillRate = 100)
