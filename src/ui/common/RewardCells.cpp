#include "ui/common/RewardCells.h"

#include "ui/common/PropsUI.h"

void RewardCells::OnBind() {
  RowList::OnBind();
  SetRefreshHandler([this](int32_t index, Node* cell) {
    const BattleReward& reward = *rewards[size_t(index)];
    cell->Get<PropsUI>()->Init(reward.itemId, reward.itemCount, true);
  });
}

void RewardCells::Show(const RewardList& value) {
  rewards = value;
  ChangeCount(int32_t(rewards.size()));
}
