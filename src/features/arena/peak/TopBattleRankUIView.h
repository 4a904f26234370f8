#pragma once

#include "features/rankings/Leaderboard.h"

struct DragonExploringRankListData;

// The whole ranking of the peak arena.
class TopBattleRankUIView : public UIView {
  COMPONENT(TopBattleRankUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowRanking(const List<Ptr<DragonExploringRankListData>>& ranking);
  void ShowOwnRank(int64_t rank);

  Element<Leaderboard> board{this, "board"};
};

SCREEN(TopBattleRankUI)
