#include "ui/common/RewardCells.h"

#include "ui/common/PropsUI.h"

COMPONENT_SOURCE(RewardCells)

void RewardCells::OnBind() {
  RowList::OnBind();
  SetRefreshHandler([this](int32_t index, Node* cell) {
    const BattleReward& reward = *rewards[size_t(index)];
    auto* item = cell->Get<PropsUI>();
    item->ShowItem(reward.itemId, reward.itemCount, true);
    item->reviceMask->SetActive(areReceived);
  });
}

void RewardCells::Show(const RewardList& value, bool received) {
  rewards = value;
  areReceived = received;
  Fill(int32_t(rewards.size()));
}
