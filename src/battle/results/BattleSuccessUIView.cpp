#include "battle/results/BattleSuccessUIView.h"

#include "battle/BattleManager.h"
#include "engine/anim/Tween.h"
#include "engine/scene/Scene.h"

namespace {

constexpr float kRevealDelay = 0.3f, kRevealStep = 0.2f;

}  // namespace

SCREEN_ARGUMENTS(BattleSuccessUI)

void BattleSuccessUIView::OnShow(Map<int32_t, int32_t> counts) { rewards = std::move(counts); }

void BattleSuccessUIView::OnStart() {
  CloseBtn->OnClick([this] { CloseBtnClick(); });
  resultSkeleton->State().Queue(0, "idle", true);
  StartRainbow();
  noRewards->SetActive(rewards.empty());
  Start(Reveal(MakeCells()));
}

// The cells wait at scale 0, so that each has its final place from the start.
std::vector<Ref<Node>> BattleSuccessUIView::MakeCells() {
  Node* first = props->node;
  first->Parent()->SetActive(!rewards.empty());
  first->SetLocalScale(0);
  std::vector<Ref<Node>> cells;
  for (auto& [itemId, count] : rewards) {
    Node* cell = cells.empty() ? first : first->Clone(first->Parent());
    cell->Get<PropsUI>()->Init(itemId, count);
    cells.push_back(cell);
  }
  return cells;
}

Routine BattleSuccessUIView::Reveal(std::vector<Ref<Node>> cells) {
  co_await Seconds(kRevealDelay);
  for (auto& cell : cells) {
    co_await Seconds(kRevealStep);
    Tween::Scale(cell.Get(), 1, 0.22f).Ease(Ease::OutBack);
  }
}

void BattleSuccessUIView::StartRainbow() {
  if (Node* effect = Scene::Find("RainbowRainEffect")) rainbow = effect->Find("Rain");
  if (rainbow) rainbow->SetActive(true);
}

void BattleSuccessUIView::StopRainbow() {
  if (rainbow) rainbow->SetActive(false);
  rainbow = {};
}

void BattleSuccessUIView::Leave() {
  StopRainbow();
  BattleManager::Instance().BattleEnd();
  Close();
}

void BattleSuccessUIView::CloseBtnClick() {
  auto afterwards = CloseAction;
  Leave();
  if (afterwards) afterwards();
}
