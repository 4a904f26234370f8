#pragma once

#include <optional>
#include <string>

#include "engine/base/Shared.h"
#include "engine/scene/Routine.h"

class BattleUI;
struct BattleData;
struct BattleEntity;
struct MonsterRow;

// One of the two sides that stand on a stage before there is a record.
struct StageSide {
  Ptr<BattleEntity> look;
  int32_t circleIndex = -1;  // -1 for none
  List<int32_t> dragonIds;   // the own dragon, then its partner
  List<int32_t> talentLevels;

  // The player's hero with the rune bar, the magic circle and the dragons that are fielded.
  static StageSide OfPlayer();
  // The monster of a row of the campaign, the tower or a dungeon.
  static StageSide OfMonster(const MonsterRow& row);
  static StageSide OfMonster(const std::string& bodyPrefab, const std::string& name,
                             const List<int32_t>& dragons, const List<int32_t>& talentLevels);
};

// Shows the names and lets the player and the monster stand there. Without a monster the player
// stands alone.
Routine StandOnStage(BattleUI& stage, std::optional<StageSide> monster);
// Shows the circle that the player has fielded now on the hero who stands there.
void ShowOwnCircle(BattleUI& stage);
// Gives a record from the server the looks of the player and the monster.
void SetLooks(BattleData& record, const StageSide& monster);
