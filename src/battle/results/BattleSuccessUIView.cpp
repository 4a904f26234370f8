#include "battle/results/BattleSuccessUIView.h"

#include "battle/BattleManager.h"
#include "engine/scene/Scene.h"
#include "ui/common/RewardReveal.h"

SCREEN_SOURCE(BattleSuccessUI)

void BattleSuccessUIView::OnShow(Map<int32_t, int32_t> counts) { rewards = std::move(counts); }

void BattleSuccessUIView::OnStart() {
  CloseBtn->OnClick([this] { CloseBtnClick(); });
  resultSkeleton->State().Queue(0, "idle", true);
  StartRainbow();
  noRewards->SetActive(rewards.empty());
  Start(RevealRewards(props, rewards));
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
