#pragma once

#include "engine/ui/StateSwitcher.h"
#include "features/guildwar/panels/DKBattleRows.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

// Lists who is at a building: its attackers, its fights and its defenders. Only the fights follow
// the panel below it, so that no row moves away under a finger that is about to attack.
class DezariDozerorBattleUIView : public UIView {
  COMPONENT(DezariDozerorBattleUIView, UIView)
 public:
  enum Tab : int32_t { kAttack, kFighting, kDefense };

  void OnInitCompleted() override;
  void OnShow(int32_t tab, Cell position);

 private:
  void ShowTile(const Ptr<DezariDozeror::DTO::TileStatus>& tile);
  void ChangeQueueState(int32_t tab);
  void UpdatePerSecond(const Ptr<DezariDozeror::DTO::TileStatus>& tile);

  Element<StateSwitcher> queueState{this, "QueueState"};
  Element<Button> attackStateButton{this, "AttackStateButton"};
  Element<Button> fightingStateButton{this, "FightingStateButton"};
  Element<Button> defenseStateButton{this, "DefenseStateButton"};
  Element<Text> attackTitle{this, "AttackTitle"}, fightingTitle{this, "FightingTitle"};
  Element<Text> defenseTitle{this, "DefenseTitle"};
  ListOf<DKDefenseRow> attackScrollView{this, "AttackScrollView"};
  ListOf<DKFightingRow> fightingScrollView{this, "FightingScrollView"};
  ListOf<DKDefenseRow> defenseScrollView{this, "DefenseScrollView"};

  int32_t state = kAttack;
  Cell targetPosition;
  Ptr<DezariDozeror::DTO::TileStatus> tileStatus;
  bool isOnTile = false;  // when the screen's own request was last answered
  List<Ptr<DezariDozeror::DTO::TileFighting>> FightingPlayers;  // as the panel last told them
};

SCREEN(DezariDozerorBattleUI, .Layer = UILayer::Top)
