#pragma once

#include "features/backpack/ItemCells.h"
#include "ui/common/RewardList.h"
#include "ui/lists/RowList.h"

// Rewards side by side that are locked, claimable or claimed together: the view <GoodsRow/>.
class GoodsCells : public RowList {
  COMPONENT(GoodsCells, RowList)
 public:
  // For a tap on a reward that can be claimed. Without it the tap opens the item's details.
  std::function<void()> onClaim;
  // Runs after a cell has been filled, for what only the screen knows.
  std::function<void(BackpackGoodsItem& cell, int32_t itemId)> onFill;

  // Shows the first `most` rewards, and leaves out items that the tables don't know.
  void Show(const RewardList& value, const GoodsState& state = {}, size_t most = 5);

 protected:
  void OnBind() override;

 private:
  void FillCell(BackpackGoodsItem& cell, const BattleReward& reward);

  std::vector<Ptr<BattleReward>> rewards;
  GoodsState shownState;
};

GoodsState StateOfReward(bool isClaimable, bool isClaimed);
