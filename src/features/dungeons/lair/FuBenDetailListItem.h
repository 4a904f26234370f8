#pragma once

#include "engine/ui/Element.h"
#include "ui/common/RewardCells.h"
#include "ui/widgets/PriceLabel.h"

struct EggDungeonConfig;

// A level of the devil lair, with its position in the table.
struct LairLevel {
  Ptr<EggDungeonConfig> row;
  int32_t position = 0;
  int32_t RowId() const;
};

// The id of the highest level that the player has cleared; the one before the first for none.
int32_t BestLairLevelId();

// The gems for the next sweep; the first one of a day is free.
int32_t NextSweepPrice(const EggDungeonConfig& level);

// A level in the lair's list: cleared, to be swept, to be challenged, or locked.
class FuBenDetailListItem : public ElementHost {
  COMPONENT(FuBenDetailListItem, ElementHost)
 public:
  void Show(const LairLevel& level);

 private:
  void ShowSweep(const EggDungeonConfig& row);

  Element<Image> Icon{this, "Icon"};
  Element<Text> titleName{this, "titleName"}, monsterName{this, "monsterName"};
  Element<RewardCells> rewards{this, "rewards"};
  Element<Node> goBtn{this, "goBtn"}, quickBtn{this, "quickBtn"}, btnRedPoint{this, "btnRedPoint"};
  Element<Node> finishMask{this, "finishMask"}, lockMask{this, "lockMask"};
  Element<Text> unlockText{this, "unlockText"}, quickTimeText{this, "quickTimeText"};
  Element<Node> quickFreeBtnText{this, "quickFreeBtnText"};
  Element<PriceLabel> quickBtnTextRoot{this, "quickBtnTextRoot"};
};
