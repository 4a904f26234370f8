#pragma once

#include <vector>

#include "features/eventwidgets/ActivityCells.h"
#include "features/rankings/Leaderboard.h"
#include "features/rankings/PvPRewardListItem.h"
#include "ui/widgets/Tabs.h"

// The valley's tasks in two tabs: those outside the valley, and those within it.
class DragonMissionContent : public UIView {
  COMPONENT(DragonMissionContent, UIView)
 protected:
  void OnCreate() override;

 private:
  void Refresh();

  Element<TabBarGroup> TabBtns{this, "TabBtns"};
  ListOf<ActivityTaskItem> tasks{this, "tasks"};
};

class DragonPackContent : public UIView {
  COMPONENT(DragonPackContent, UIView)
 protected:
  void OnCreate() override;

 private:
  void Refresh();

  ListOf<ActivityGiftItem> packs{this, "packs"};
};

// Ranks the players by their crystals.
class DragonRankContent : public UIView {
  COMPONENT(DragonRankContent, UIView)
 protected:
  void OnStart() override;

 private:
  void Rebuild();

  Element<Leaderboard> board{this, "board"};
};

// Lists what the places of the valley's ranking earn.
class DragonExploringRewardUIView : public UIView {
  COMPONENT(DragonExploringRewardUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<PvPRewardListItem> prizes{this, "prizes"};
};

SCREEN(DragonExploringRewardUI, .Layer = UILayer::Middle)
