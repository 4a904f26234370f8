/*
 * Fills the season screen from the server's season record. OnStart wires the four buttons and asks
 * for the record; a reply that holds one goes to UpdateUI, which writes the texts and the medal,
 * starts the countdown and then logs the visit, once in the life of the view.
 */
#include "features/alliancewar/season/UnionAWSeasonUIView.h"

#include <utility>

#include "data/EventManager.h"
#include "engine/base/Calendar.h"
#include "features/alliancewar/WarFrame.h"
#include "features/alliancewar/season/InformationScreens.h"
#include "features/alliancewar/season/UnionAWHonorHallUIView.h"
#include "features/alliancewar/season/UnionAWSeasonRankingUIView.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/AllianceWar.h"
#include "ui/OpenScreen.h"

SCREEN_SOURCE(UnionAWSeasonUI)
SCREEN_SOURCE(UnionAWSeasonRemindUI)

void UnionAWSeasonUIView::OnStart() {
  SituationBtn->OnClick(OpenScreen<UnionAWSituationUIContext>);
  RankingBtn->OnClick(OpenScreen<UnionAWSeasonRankingUIContext>);
  HonorHall->OnClick(OpenScreen<UnionAWHonorHallUIContext>);
  TipsBtn->OnClick(OpenScreen<UnionAWSeasonRemindUIContext>);
  Asks(Commands::ServerWarGetUnionSeasonInfo, [this](const Ptr<UnionAWAllianceSeasonData>& season) {
    if (season) UpdateUI(*season);
  });
}

void UnionAWSeasonUIView::UpdateUI(const UnionAWAllianceSeasonData& season) {
  SeasonName->SetText(Localize("AllianceWar/AW_SeasonName", Texts::Literal(season.SeasonName)));
  CountDownAction(season.TimeRemain);
  AllianceWar::ShowLargeMedal(MedalImg, season.CurrentRank);
  MedalName->SetText(AllianceWar::MedalName(season.CurrentRank));
  CurrentPoint->SetText(season.CurrentPoint);
  // Zero or fewer points to go is read as the top medal, which has no next rank to name.
  PointToNextRank->SetText(
      season.PointToNextRank > 0
          ? Localize("AllianceWar/AW_Season_NextLevelPoint", season.PointToNextRank)
          : Localize("AllianceWar/season_top_medal"));
  CurrentRank->SetText(AllianceWar::PlaceText(season.CurrentRankIndex));
  int64_t matches = season.TotalMatchCount, victories = season.TotalMatchVictory;
  TotalMatchCount->SetText(matches);
  TotalMatchVictory->SetText(victories);
  // The guard keeps a guild without matches from dividing by zero. 3 victories in 4 matches give a
  // share of 0.75, no matches give 0.
  WinRate->SetText(Utils::ShareText(matches ? double(victories) / double(matches) : 0));
  // std::exchange returns the old flag and sets it in one step, so the first record goes on to the
  // event and later ones stop here with their texts already refreshed.
  if (std::exchange(isVisitLogged, true)) return;
  EventManager::PushEventClickSeason(season.CurrentRankIndex, season.TotalMatchCount,
                                     season.TotalMatchVictory, season.CurrentPoint);
}

void UnionAWSeasonUIView::CountDownAction(int64_t seconds) {
  // Zero or less leaves the countdown as it is; 1 is the smallest value that starts it, with
  // RunFor(0).
  if (seconds <= 0) return;
  // The second that is running doesn't count.
  TimeRemainText->RunFor(seconds - 1);
}
