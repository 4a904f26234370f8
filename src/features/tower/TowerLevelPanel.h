#pragma once

#include <array>

#include "battle/stage/TalentCells.h"
#include "engine/anim/Figures.h"
#include "ui/common/PropsUI.h"

struct DungeonRankingData;
struct DungeonRankingUser;
struct DungeonTowerConfig;

// A reward of the quick pass, with its name and its count in full. It stands on an <ItemCell/>.
class DungeonItemName : public ElementHost {
  COMPONENT(DungeonItemName, ElementHost)
 public:
  // Without an item the cell is left out. `isHidden` masks it as received.
  void init(const Ptr<PropsConfig>& item, int64_t count, bool isHidden);

 private:
  Element<Text> text{this, "text"}, Name{this, "Name"};
};

// One of the three best climbers.
class DungeonSimpleRankItem : public ElementHost {
  COMPONENT(DungeonSimpleRankItem, ElementHost)
 public:
  void Show(const DungeonRankingUser& climber);

 private:
  Element<Text> txtRank{this, "txtRank"}, txtName{this, "txtName"}, txtDamage{this, "txtDamage"};
};

// What the tower shows between fights: the level's monster or the quick pass, the best climbers,
// and the buttons that open its pop-ups.
class TowerLevelPanel : public ElementHost {
  COMPONENT(TowerLevelPanel, ElementHost)
 public:
  // At most one of them is shown, by the screen that drives the run.
  Element<Button> btnPass{this, "btnPass"}, btnBuff{this, "btnBuff"}, btnNext{this, "btnNext"};
  std::array<Button*, 3> MainButtons() const { return {btnPass, btnBuff, btnNext}; }

  // Shows the level at which the run stands.
  void ShowLevel();
  // For the time until the next record arrives.
  void HideLevel();
  void RefreshTopThree();
  void ShowAutoMode();

 protected:
  void OnStart() override;

 private:
  void ShowPassRewards();
  void ShowMonster(const DungeonTowerConfig& level);
  void ShowTopThree(const DungeonRankingData& ranking);
  TalentCells::Cells TalentCellsFrom(int32_t first) const;

  Element<Node> nodePass{this, "nodePass"}, nodeChallenge{this, "nodeChallenge"};
  Element<Node> nodeCleared{this, "nodeCleared"}, noClimbers{this, "noClimbers"};
  Element<Text> passText{this, "passText"}, NextBtnText{this, "NextBtnText"};
  Element<SkeletonGraphic> AutoSkeletonGraphic{this, "AutoSkeletonGraphic"};
  Element<Text> text_monster_name{this, "text_monster_name"};
  Element<Text> text_monster_attribute{this, "text_monster_attribute"};
  Element<Node> DragonRoom{this, "DragonRoom"};  // lifts the texts above the monster's dragon
  Element<Button> btnDetails{this, "btnDetails"}, btnReplace{this, "btnReplace"};
  Element<DungeonItemName> passItems[3] = {
      {this, "passItem_0"}, {this, "passItem_1"}, {this, "passItem_2"}};
  Element<DungeonSimpleRankItem> topThree[3] = {{this, "DungeonSimpleRankItem_1"},
                                                {this, "DungeonSimpleRankItem_2"},
                                                {this, "DungeonSimpleRankItem_3"}};
};
