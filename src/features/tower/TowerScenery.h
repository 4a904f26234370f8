#pragma once

#include "battle/stage/BattleUI.h"
#include "ui/common/RewardCells.h"

struct DungeonTowerConfig;

// What a level gives. A tap on the strip hides it.
class DungeonRewardPanel : public ElementHost {
  COMPONENT(DungeonRewardPanel, ElementHost)
 public:
  void ShowReward(const DungeonTowerConfig& level);
  void HideReward() { node->SetActive(false); }

 protected:
  void OnBind() override;

 private:
  Element<RewardCells> RewardGroup{this, "RewardGroup"};
};

// What the tower shows around a fight: the hall with its plaque and chest, the banners, the loot
// and the walk to the next hall. It knows nothing of the run.
class TowerScenery : public ElementHost {
  COMPONENT(TowerScenery, ElementHost)
 public:
  // The unit of its waits and movements, in seconds. It follows the stage's speed.
  float Speed() const { return speed; }

  // Past the last level it shows the last hall.
  void ShowHall(int32_t levelId);
  // Without a level there is no chest.
  void ShowChest(const Ptr<DungeonTowerConfig>& level);
  // Lets the hero and the level's monster, if there is one, stand anew.
  Routine StandFighters(Ptr<DungeonTowerConfig> level);
  // Brings back the level's view in place of the fight's.
  void Reset();

  // Returns whether the hero has won.
  RoutineOf<bool> PlayFight(Ptr<BattleData> record);
  Routine PlayVictory(Ptr<BattleData> record);
  Routine PlayDefeat();

 protected:
  void OnBind() override;
  void OnStart() override;

 private:
  Routine OpenChest();
  Routine HandOverLoot(Ptr<BattleData> record);
  Routine WalkToNextHall();
  void PlayChest(std::string_view animation);
  void PlayHero(std::string_view animation);

  Element<BattleUI> battleUI{this, "BattleUI"};
  Element<Node> UIContent{this, "UIContent"}, BattleContent{this, "BattleContent"};
  Element<Node> UITitleBar{this, "UITitleBar"}, FightPos{this, "FightPos"};
  Element<Node> Map{this, "Map"}, MapToLeftPlacehold{this, "MapToLeftPlacehold"},
      MapOriginalPlacehold{this, "MapOriginalPlacehold"};
  Element<Image> levelBgImage{this, "levelBgImage"}, nextLevelBgImage{this, "nextLevelBgImage"};
  Element<Node> uiBoxiangSkeleton{this, "uiBoxiangSkeleton"}, rewardHint{this, "node-reward"};
  Element<Button> chestBtn{this, "chestBtn"};
  Element<DungeonRewardPanel> rewardPanel{this, "DungeonRewardPanel"};
  Element<Node> Win{this, "Win"}, Lose{this, "Lose"};
  Element<SkeletonGraphic> BoxiangSkeleton{this, "BoxiangSkeleton"};
  Element<Node> BoxiangRewardGroup{this, "BoxiangRewardGroup"};

  Ptr<DungeonTowerConfig> chestLevel;
  Vec2 titleHome, lootHome;
  float speed = 0;
};
