#pragma once

#include "features/kingdom/panels/Fighters.h"
#include "features/kingdom/panels/TileRules.h"
#include "ui/lists/ListOf.h"

// The three lines of a building's panel: its defenders, its fights and its attackers.
class TileQueues : public ElementHost {
  COMPONENT(TileQueues, ElementHost)
 public:
  void UpdateQueue(const DezariDozeror::DTO::TileStatus& tile, Cell position);

 private:
  // How many there are in a line, and how many of them have no room in it.
  struct Counter {
    Element<Text> total, remain;
    Element<Node> more;

    void Show(int32_t count, int32_t room);
  };

  void ShowDefenders(const DezariDozeror::DTO::TileStatus& tile, Cell position);
  void ShowAttackers(const DezariDozeror::DTO::TileStatus& tile, Cell position);
  void ShowFirstFight(const DezariDozeror::DTO::TileStatus& tile, Cell position);

  Counter defenseCount{
      {this, "TotalDefenseTxt"}, {this, "DefenseRemainTxt"}, {this, "DefenseCharacterLeft"}};
  Counter attackCount{
      {this, "TotalAttackTxt"}, {this, "AttackRemainTxt"}, {this, "AttackCharacterLeft"}};
  Counter fightingCount{
      {this, "TotalFightingTxt"}, {this, "FightingRemainTxt"}, {this, "FightingCharacterLeft"}};
  ListOf<DKFighterCard> defenders{this, "DefenseBoxCharacter"};
  ListOf<DKFighterCard> attackers{this, "AttackBoxCharacter"};
  Element<Node> firstFight{this, "FightingListCharacter"};
  Element<DKFighterCard> attacker{this, "Attacker"}, defender{this, "Defender"};
};
