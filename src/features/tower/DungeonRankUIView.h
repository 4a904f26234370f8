/*
 * A screen that fetches the ranking when it starts and passes it through Show to its one
 * leaderboard.
 */
#pragma once

#include "features/rankings/Leaderboard.h"

struct DungeonRankingData;

// The best climbers of the tower.
class DungeonRankUIView : public UIView {
  COMPONENT(DungeonRankUIView, UIView)
 public:
  void Show(const DungeonRankingData& ranking);

 protected:
  void OnStart() override;

 private:
  Element<Leaderboard> board{this, "board"};
};

SCREEN(DungeonRankUI, .Layer = UILayer::Top)
