#pragma once

#include <vector>

#include "engine/ui/Text.h"
#include "ui/common/LevelTitleBar.h"
#include "ui/common/RewardCells.h"

// What some places of a ranking earn.
struct RankPrize {
  List<int32_t> ranks;  // one place, or the first and the last one
  RewardList rewards;
  int32_t title = 0;  // a row of AppearanceConfig
};

// The prizes that RankConfig lists for a type of ranking, in the order of their ids.
std::vector<RankPrize> RankPrizesOf(int32_t rankType);

// A row with a prize. View files write <RankPrizeRow/>.
class PvPRewardListItem : public ElementHost {
  COMPONENT(PvPRewardListItem, ElementHost, numbersSinglePlaces)
 public:
  void Show(const RankPrize& prize);

 private:
  bool numbersSinglePlaces = true;  // those below the medals

  Element<Node> top1Bg{this, "top1Bg"}, top2Bg{this, "top2Bg"}, top3Bg{this, "top3Bg"};
  Element<Node> OtherBg{this, "OtherBg"};
  Element<Text> rankText{this, "rankText"};
  Element<RewardCells> rewardItem{this, "rewardItem"};
  Element<WornTitle> title{this, "title", true};
};
