/*
 * Declares the season screen and a reminder that is shown on the top layer. The season view keeps
 * a single flag as its own state; its other fields are the elements that UpdateUI and OnStart
 * write to.
 */
#pragma once

#include "engine/ui/Button.h"
#include "ui/UIContext.h"
#include "ui/widgets/Countdown.h"

struct UnionAWAllianceSeasonData;

// How the own guild stands in the season.
class UnionAWSeasonUIView : public UIView {
  COMPONENT(UnionAWSeasonUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void UpdateUI(const UnionAWAllianceSeasonData& season);
  // Takes the seconds left in the season.
  void CountDownAction(int64_t seconds);

  // Set by the first record shown, so that another reply can redraw the screen without logging a
  // second visit.
  bool isVisitLogged = false;
  Element<Button> SituationBtn{this, "SituationBtn"}, RankingBtn{this, "RankingBtn"};
  Element<Button> HonorHall{this, "HonorHall"}, TipsBtn{this, "TipsBtn"};
  Element<Countdown> TimeRemainText{this, "TimeRemainText"};
  Element<Image> MedalImg{this, "MedalImg"};
  Element<Text> SeasonName{this, "SeasonName"}, MedalName{this, "MedalName"};
  Element<Text> CurrentPoint{this, "CurrentPoint"}, PointToNextRank{this, "PointToNextRank"};
  Element<Text> CurrentRank{this, "CurrentRank"}, TotalMatchCount{this, "TotalMatchCount"};
  Element<Text> TotalMatchVictory{this, "TotalMatchVictory"}, WinRate{this, "WinRate"};
};
SCREEN(UnionAWSeasonUI)

class UnionAWSeasonRemindUIView : public UIView {
  COMPONENT(UnionAWSeasonRemindUIView, UIView)
};
SCREEN(UnionAWSeasonRemindUI, .Layer = UILayer::Top)
