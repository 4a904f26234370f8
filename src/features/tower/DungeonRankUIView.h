#pragma once

#include "features/rankings/Leaderboard.h"

struct DungeonRankingData;

// The best climbers of the tower, as the opener got them from the server.
class DungeonRankUIView : public UIView {
  COMPONENT(DungeonRankUIView, UIView)
 public:
  void OnShow(Ptr<DungeonRankingData> ranking);

 private:
  Element<Leaderboard> board{this, "board"};
};

SCREEN(DungeonRankUI, .Layer = UILayer::Top)
