#pragma once

#include <vector>

#include "features/eventwidgets/ActivityCells.h"
#include "features/rankings/Leaderboard.h"

struct TalentPickData;
struct TalentTaskData;
struct TotalRechargeData;

// A page of the theater's window that lists a part of the stored record, and follows it.
class TheaterListPage : public UIView {
  COMPONENT_BASE(TheaterListPage, UIView)
 protected:
  void OnCreate() override;
  virtual void Rebuild();
  // Returns how many rows there are.
  virtual size_t CollectRows() = 0;
  virtual void FillRow(size_t index, Node& row) = 0;

  Element<ActivityLoopScrollView> ScrollView{this, "ScrollView"};
};

class TalentActivityTaskContainer : public TheaterListPage {
  COMPONENT(TalentActivityTaskContainer, TheaterListPage)
 protected:
  void OnCreate() override;
  void Rebuild() override;
  size_t CollectRows() override { return tasks.size(); }
  void FillRow(size_t index, Node& row) override;

 private:
  std::vector<Ptr<TalentTaskData>> tasks;
};

class TalentActivityGiftContainer : public TheaterListPage {
  COMPONENT(TalentActivityGiftContainer, TheaterListPage)
 protected:
  size_t CollectRows() override;
  void FillRow(size_t index, Node& row) override;

 private:
  std::vector<Ptr<TalentPickData>> packs;
};

class TalentActivityRechargeContainer : public TheaterListPage {
  COMPONENT(TalentActivityRechargeContainer, TheaterListPage)
 protected:
  size_t CollectRows() override;
  void FillRow(size_t index, Node& row) override;

 private:
  std::vector<Ptr<TotalRechargeData>> steps;
};

// Ranks the players by their popularity.
class TalentActivityRankContainer : public UIView {
  COMPONENT(TalentActivityRankContainer, UIView)
 protected:
  void OnStart() override;

 private:
  Element<Leaderboard> board{this, "board"};
};
