#include "features/alliancewar/season/Summaries.h"

#include "data/EventManager.h"
#include "features/alliancewar/WarFrame.h"
#include "foundation/utils/Localize.h"
#include "net/commands/AllianceWar.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(UnionAWSummaryDailyUI)
SCREEN_SOURCE(UnionAWSummaryWeeklyUI)
SCREEN_SOURCE(UnionAWSummaryMonthlyUI)
SCREEN_SOURCE(UnionAWSummarySeasonUI)

namespace {

template <class Summary>
void OpenIfEnded(bool UnionAWPhaseData::* hasEnded) {
  Commands::ServerWarGetCurrentPhase([hasEnded](const Ptr<UnionAWPhaseData>& phase) {
    if (phase && (*phase).*hasEnded) UIManager::Instance().Open<Summary>();
  });
}

}  // namespace

void UnionAWSummaryDailyUIView::OnStart() {
  EventManager::PushEventSettle();
  Asks([this] {
    // Later the server would answer with the next match. The podium may still lack a profile.
    if (shown) return topPlayers.Show(shown->TopPlayers);
    Commands::GetDailyMatchResult(WhileOpen([this](const Ptr<UnionAWDailySummary>& summary) {
      shown = summary;
      if (summary) UpdateUI(*summary);
    }));
  });
}

bool UnionAWSummaryDailyUIView::OnCloseTap() {
  OpenIfEnded<UnionAWSummaryWeeklyUIContext>(&UnionAWPhaseData::isEndWeek);
  return UIView::OnCloseTap();
}

void UnionAWSummaryDailyUIView::UpdateUI(const UnionAWDailySummary& summary) {
  titleText->SetText(
      Localize("AllianceWar/AW_popup_reward_day_title",
               Localize(summary.IsWin ? "AllianceWar/AW_Win" : "AllianceWar/AW_Lose")));
  topPlayers.Show(summary.TopPlayers);
  battlePoints->SetText(summary.MatchPoint);
  personalPoints->SetText(summary.PersonalPoint);
  Alliancepoint->SetText(summary.LanePoint);
  totalPoints->SetText(summary.TotalBattlePoint);
  numDefeated->SetText(Localize("AllianceWar/AW_popup_reward_day_history", summary.NumEnemyDefeat));
  content->Show({summary.Props, summary.PropsCount});
  paidNote->SetActive(!summary.Props.empty());
  noRewards->SetActive(summary.Props.empty());
}

// Later the server would answer with the next period.
void WarPeriodSummary::Request(const std::string& period) {
  Asks([this, period] {
    if (hasAnswer) return;
    Commands::GetCurrentRankReward(period,
                                   WhileOpen([this](const Ptr<UnionAWWeekSeasonSumary>& summary) {
                                     hasAnswer = bool(summary);
                                     if (summary) Show(*summary);
                                   }));
  });
}

void WarPeriodSummary::Show(const UnionAWWeekSeasonSumary& summary) {
  ShowTexts(summary);
  AllianceWar::ShowLargeMedal(medalImage, summary.Rank);
  medalTxt->SetText(AllianceWar::MedalName(summary.Rank));
  content->Show({summary.Props, summary.PropsCount});
  noRewards->SetActive(summary.Props.empty());
}

bool UnionAWSummaryWeeklyUIView::OnCloseTap() {
  OpenIfEnded<UnionAWSummaryMonthlyUIContext>(&UnionAWPhaseData::isEndSeason);
  return UIView::OnCloseTap();
}

void UnionAWSummaryWeeklyUIView::ShowTexts(const UnionAWWeekSeasonSumary& summary) {
  pointTxt->SetText(Localize("AllianceWar/AW_popup_reward_week_point", summary.Point));
  rankTxt->SetText(
      Localize("AllianceWar/AW_popup_reward_week_rank", AllianceWar::PlaceText(summary.RankIndex)));
}

void UnionAWSummaryMonthlyUIView::ShowTexts(const UnionAWWeekSeasonSumary& summary) {
  pointTxt->SetText(Localize("AllianceWar/AW_popup_reward_season_point1", summary.Point));
  rankTxt->SetText(Localize("Common/labelled", Localize("AllianceWar/season_place"),
                            AllianceWar::PlaceText(summary.RankIndex)));
}

void UnionAWSummarySeasonUIView::OnStart() {
  Asks(Commands::GetBravestPlayer,
       [this](const List<Ptr<UnionAWBravestPlayer>>& bravest) { players.ShowInOrder(bravest); });
}
