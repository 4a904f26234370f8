#pragma once

#include "engine/ui/StateSwitcher.h"
#include "features/kingdom/panels/DKBattleRows.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

// Lists who is at a building: its attackers, its fights and its defenders. The fights follow the
// panel below it. The other lists do so only when the player may begin or must stop to attack, so
// that no row moves away under a finger that is about to.
class DezariDozerorBattleUIView : public UIView {
  COMPONENT(DezariDozerorBattleUIView, UIView)
 public:
  enum Tab : int32_t { kAttack, kFighting, kDefense };

  void OnInitCompleted() override;
  void OnShow(int32_t tab, Cell position);

 private:
  void ShowTile(const Ptr<DezariDozeror::DTO::TileStatus>& tile);
  void ChangeQueueState(int32_t tab);
  bool IsOnTile() const;
  bool MayAttack() const;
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
  bool mayAttack = false;                                       // when the lists were last drawn
  List<Ptr<DezariDozeror::DTO::TileFighting>> FightingPlayers;  // as the panel last told them
};

SCREEN(DezariDozerorBattleUI, .Layer = UILayer::Top)
