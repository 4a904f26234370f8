#include "ui/common/RewardReveal.h"

#include <vector>

#include "engine/anim/Tween.h"
#include "engine/ui/StrayTaps.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"

Routine RevealRewards(PropsUI* first, Map<int32_t, int32_t> rewards) {
  constexpr float kDelay = 0.3f, kStep = 0.2f;
  Node* parent = first->node->Parent();
  Node* screen = first->node->GetInParents<UIView>()->node;
  parent->SetActive(!rewards.empty());
  // The cells wait at scale 0, so that each has its final place from the start.
  first->node->SetLocalScale(0);
  std::vector<Ref<Node>> cells;
  for (auto& [itemId, count] : rewards) {
    Node* cell = cells.empty() ? first->node : first->node->Clone(parent);
    cell->Get<PropsUI>()->ShowItem(itemId, count);
    cells.push_back(cell);
  }

  co_await Seconds(kDelay);
  StrayTaps::Renew(screen);  // a busy finger needs time to see the result
  for (auto& cell : cells) {
    co_await Seconds(kStep);
    Tween::Scale(cell.Get(), 1, 0.22f).Ease(Ease::OutBack);
  }
}
