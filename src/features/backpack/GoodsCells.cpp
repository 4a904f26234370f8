/*
 * Shows rewards in a row of cells. Show stores the rewards and their common state before it calls
 * Fill, because the refresh handler from OnBind looks both up when it fills a cell.
 */
#include "features/backpack/GoodsCells.h"

#include "foundation/config/Items.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(GoodsCells)

void GoodsCells::OnBind() {
  RowList::OnBind();
  SetRefreshHandler([this](int32_t index, Node* cell) {
    FillCell(*cell->Get<BackpackGoodsItem>(), *rewards[size_t(index)]);
  });
}

void GoodsCells::Show(const RewardList& value, const GoodsState& state, size_t most) {
  rewards.clear();
  for (auto& reward : value)
    if (rewards.size() < most && Lookup<PropsConfig>(reward->itemId)) rewards.push_back(reward);
  shownState = state;
  Fill(int32_t(rewards.size()));
}

void GoodsCells::FillCell(BackpackGoodsItem& cell, const BattleReward& reward) {
  cell.SetGoods(Lookup<PropsConfig>(reward.itemId), reward.itemCount, shownState);
  // A cell can be filled many times. Without this the handlers would pile up, and one tap would
  // run several of them.
  cell.ClickListener->RemoveAllClicks();
  cell.ClickListener->OnClick([this, &cell] {
    // onClaim and the count are read at the time of the tap, so changes made after the fill still
    // take effect.
    if (onClaim) return onClaim();
    cell.OpenDetails(cell.Count());
  });
  if (onFill) onFill(cell, reward.itemId);
}

GoodsState StateOfReward(bool isClaimable, bool isClaimed) {
  using Animation = BackpackGoodsAnimatiorEnum;
  return {.isShowMask = isClaimed, .animatiorEnum = isClaimable ? Animation::RUN : Animation::IDLE};
}
