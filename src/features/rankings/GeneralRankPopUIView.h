#pragma once

#include "features/rankings/Leaderboard.h"

namespace GeneralRank {
struct GeneralRankData;
}  // namespace GeneralRank

// A pop-up with any of the rankings that the server knows by a number.
class GeneralRankPopUIView : public UIView {
  COMPONENT(GeneralRankPopUIView, UIView)
 public:
  void OnShow(int32_t rankType);

 private:
  void ShowRanking(const GeneralRank::GeneralRankData& ranking);

  Element<Leaderboard> board{this, "board"};
};

SCREEN(GeneralRankPopUI, .Layer = UILayer::Top)
