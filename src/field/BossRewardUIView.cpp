/*
 * Shows the won equipment as cells that pop up one after another, cloned from a hidden template.
 */
#include "field/BossRewardUIView.h"

#include <algorithm>

#include "data/records/Equipment.h"
#include "engine/anim/Tween.h"
#include "ui/common/PropsUI.h"

namespace {

constexpr float kHighest = 660, kStep = 0.06f;

}  // namespace

void BossRewardUIView::OnShow(const Arguments& arguments) {
  rewards = arguments.Get<List<Ptr<EquipmentData>>>(0);
}

void BossRewardUIView::OnStart() {
  PropObject->SetActive(false);
  float delay = 0;
  for (auto& piece : rewards) {
    // An empty entry takes up no delay, so the third real piece still starts at 0.12.
    if (!piece) continue;
    Node* cell = PropObject->Clone(propsContainer);
    cell->SetActive(true);
    cell->Get<PropsUI>()->Init(piece, true);
    cell->SetLocalScale(0);
    Tween::Scale(cell, 1, 0.22f).Ease(Ease::OutBack).Delay(delay);
    delay += kStep;
  }
  // Few pieces keep the list as low as its content, and beyond kHighest it scrolls.
  ScrollRect->node->SetSize(1, std::min(propsContainer->Size().y, kHighest));
}
