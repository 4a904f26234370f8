#pragma once

#include <vector>

#include "features/eventwidgets/ActivityCells.h"
#include "features/rankings/Leaderboard.h"

// A page of the theater's window that lists a part of the stored record, and follows it.
class TheaterListPage : public UIView {
  COMPONENT_BASE(TheaterListPage, UIView)
 protected:
  void OnCreate() override;
  virtual void Rebuild() = 0;
};

class TalentActivityTaskContainer : public TheaterListPage {
  COMPONENT(TalentActivityTaskContainer, TheaterListPage)
 protected:
  void OnCreate() override;
  void Rebuild() override;

 private:
  ListOf<ActivityTaskItem> tasks{this, "ScrollView"};
};

class TalentActivityGiftContainer : public TheaterListPage {
  COMPONENT(TalentActivityGiftContainer, TheaterListPage)
 protected:
  void Rebuild() override;

 private:
  ListOf<ActivityGiftItem> packs{this, "ScrollView"};
};

class TalentActivityRechargeContainer : public TheaterListPage {
  COMPONENT(TalentActivityRechargeContainer, TheaterListPage)
 protected:
  void Rebuild() override;

 private:
  ListOf<ActivityTotalRechargeItem> tiers{this, "ScrollView"};
};

// Ranks the players by their popularity.
class TalentActivityRankContainer : public UIView {
  COMPONENT(TalentActivityRankContainer, UIView)
 protected:
  void OnStart() override;

 private:
  Element<Leaderboard> board{this, "board"};
};
