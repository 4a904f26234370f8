#pragma once

#include "features/alliancewar/season/RankingRows.h"
#include "features/alliancewar/treasure/BravestPlayer.h"
#include "ui/UIContext.h"

// The result of the last match. Closing it leads to the week's summary when the week has ended.
class UnionAWSummaryDailyUIView : public UIView {
  COMPONENT(UnionAWSummaryDailyUIView, UIView)
 public:
  bool OnCloseTap() override;

 protected:
  void OnStart() override;

 private:
  void UpdateUI(const UnionAWDailySummary& summary);

  Ptr<UnionAWDailySummary> shown;
  Element<Text> titleText{this, "txtTitle"}, numDefeated{this, "numDefeated"};
  Element<Text> battlePoints{this, "battlePoints"}, personalPoints{this, "personalPoints"};
  Element<Text> Alliancepoint{this, "Alliancepoint"}, totalPoints{this, "totalPoints"};
  PlayerPodium topPlayers{this, "top1", "top2", "top3"};
  Element<RewardCells> content{this, "content"};
  Element<Node> paidNote{this, "paidNote"}, noRewards{this, "noRewards"};
};
SCREEN(UnionAWSummaryDailyUI, .Layer = UILayer::Top, .AssetKey = "UnionAWDailySummaryUIView",
       .IsSnapshot = true)

// The guild's result of a week or a season.
class WarPeriodSummary : public UIView {
  COMPONENT_BASE(WarPeriodSummary, UIView)
 protected:
  void Request(const std::string& period);
  virtual void ShowTexts(const UnionAWWeekSeasonSumary& summary) = 0;

  Element<Text> pointTxt{this, "pointTxt"}, rankTxt{this, "rankTxt"};

 private:
  void Show(const UnionAWWeekSeasonSumary& summary);

  bool hasAnswer = false;
  Element<Image> medalImage{this, "medalImage"};
  Element<Text> medalTxt{this, "medalTxt"};
  Element<RewardCells> content{this, "content"};
  Element<Node> noRewards{this, "noRewards"};
};

// Closing it leads to the season's summary when the season has ended.
class UnionAWSummaryWeeklyUIView : public WarPeriodSummary {
  COMPONENT(UnionAWSummaryWeeklyUIView, WarPeriodSummary)
 public:
  bool OnCloseTap() override;

 protected:
  void OnStart() override { Request("week"); }
  void ShowTexts(const UnionAWWeekSeasonSumary& summary) override;
};
SCREEN(UnionAWSummaryWeeklyUI, .Layer = UILayer::Top, .AssetKey = "UnionAWWeeklySummaryUIView",
       .IsSnapshot = true)

class UnionAWSummaryMonthlyUIView : public WarPeriodSummary {
  COMPONENT(UnionAWSummaryMonthlyUIView, WarPeriodSummary)
 protected:
  void OnStart() override { Request("season"); }
  void ShowTexts(const UnionAWWeekSeasonSumary& summary) override;
};
SCREEN(UnionAWSummaryMonthlyUI, .Layer = UILayer::Top, .AssetKey = "UnionAWMonthlySummaryUIView",
       .IsSnapshot = true)

// The bravest player of each match.
class UnionAWSummarySeasonUIView : public UIView {
  COMPONENT(UnionAWSummarySeasonUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<BravestPlayer> players{this, "players"};
};
SCREEN(UnionAWSummarySeasonUI, .Layer = UILayer::Top)
