/*
 * Puts one cell for each reward piece into the list, skipping empty ones, and fits the scroll area
 * to their height, up to 660.
 */
#include "field/bosses/BossRewardUIView.h"

#include <algorithm>

#include "records/Equipment.h"

namespace {

constexpr float kHighest = 660;

}  // namespace

void BossRewardUIView::OnShow(const Arguments& arguments) {
  rewards = arguments.Get<List<Ptr<EquipmentData>>>(0);
}

void BossRewardUIView::OnStart() {
  PropObject->node->SetActive(false);
  for (auto& piece : rewards)
    if (piece) PropObject->AddTo(propsContainer)->Init(piece, true);
  ScrollRect->node->SetSize(1, std::min(propsContainer->Size().y, kHighest));
}
