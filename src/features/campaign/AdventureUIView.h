/*
 * Declares the level preview, whose state is one level record and the handle of the fight it has
 * asked for.
 */
#pragma once

#include "battle/stage/GroundLayers.h"
#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "ui/common/ProgressBars.h"
#include "ui/common/RewardCells.h"

struct AdventureLevelConfig;
struct AdventureLevelInfo;
struct BattleData;

// Previews the current level above the chapter map, and hands its fight to the battle screen.
class AdventureUIView : public UIView {
  COMPONENT(AdventureUIView, UIView)
 public:
  // The record may be left out; the preview then fills in with the first poll.
  void OnShow(Ptr<AdventureLevelInfo> level = {});

 protected:
  void OnStart() override;

 private:
  void ShowLevel();
  void ShowMonster(const AdventureLevelConfig& row);
  Routine Fight();
  void OpenBattle(const Ptr<BattleData>& record);

  Element<Button> BattleBtn{this, "BattleBtn"}, InfoBtn{this, "InfoBtn"},
      ChapterRewardBtn{this, "ChapterRewardBtn"};
  Element<Text> TitleText{this, "TitleText"}, MonsterName{this, "MonsterName"},
      AttributeTypeText{this, "AttributeTypeText"};
  Element<Node> LevelNode{this, "LevelNode"}, AllCleared{this, "AllCleared"},
      AttributeTypeObject{this, "AttributeType"};
  Element<SkeletonGraphic> monster{this, "Monster"};
  Element<GroundLayers> ground{this, "Ground"};
  // The leading :: names the type, since the member of the same name hides it inside the class.
  Element<::PowerBar> PowerBar{this, "PowerBar"};
  Element<RewardCells> rewardsContent{this, "rewardsContent"};
  // Null until the opener or a poll provides it. The chapter reward list receives the same pointer
  // and marks claims in that record.
  Ptr<AdventureLevelInfo> levelData;
  RoutineHandle fight;
};

SCREEN(AdventureUI, .Layer = UILayer::Bottom)
