#pragma once

#include "features/rankings/Leaderboard.h"

struct MysteriousCityRankDataResult;

// Who has got deepest into the lost city, and the way to its map.
class LostCityMainUIView : public UIView {
  COMPONENT(LostCityMainUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowRanking(const MysteriousCityRankDataResult& ranking);

  Element<Leaderboard> board{this, "board"};
  Element<Button> ChallengeBtn{this, "ChallengeBtn"};
};

SCREEN(LostCityMainUI, .ScreenFillRate = 100)
