/*
 * Draws a layered health bar and animates it through queued moves. Show sets a layer at once,
 * while Play adds to `waitingMoves` and starts a routine only if none is running, since a running
 * one reaches the new moves by itself. `currentHpBar` is the image in front, and a move to a new
 * layer swaps it.
 */
#include "features/guildtrial/LayeredBar.h"

#include "engine/anim/Tween.h"
#include "foundation/utils/Numbers.h"

COMPONENT_SOURCE(LayeredHealthBar)

void LayeredHealthBar::Show(const GuildTrial::Layer& layer) {
  currentHpBar = hpBar.Get();
  ShowFullLayer(layer.isLast);
  currentHpBar->SetFillAmount(layer.Ratio());
  progressText->SetText(Utils::ShareText(layer.Ratio()));
}

void LayeredHealthBar::Play(const std::vector<GuildTrial::BarMove>& moves) {
  waitingMoves.insert(waitingMoves.end(), moves.begin(), moves.end());
  if (!motion.Running()) motion = Start(PlayWaitingMoves());
}

Routine LayeredHealthBar::PlayWaitingMoves() {
  constexpr float kMoveSeconds = 0.2f;
  for (; !waitingMoves.empty(); waitingMoves.pop_front()) {
    GuildTrial::BarMove move = waitingMoves.front();
    if (move.isNewLayer) {
      currentHpBar = currentHpBar == hpBar.Get() ? yellowBar.Get() : hpBar.Get();
      ShowFullLayer(move.to.isLast);
    }
    Tween fill = Tween::Fill(currentHpBar, move.to.Ratio(), kMoveSeconds).OnStep([this] {
      progressText->SetText(Utils::ShareText(currentHpBar->FillAmount()));
    });
    co_await Seconds(kMoveSeconds);
    fill.Finish();
    // Sets the exact end value, whatever the last step of the tween has written.
    progressText->SetText(Utils::ShareText(move.to.Ratio()));
  }
}

void LayeredHealthBar::ShowFullLayer(bool isLast) {
  bool isHpBarInFront = currentHpBar == hpBar.Get();
  hpBar->SetFillAmount(isHpBarInFront ? 1 : 0);
  // Behind `hpBar` this is the next layer, which is missing under the last one. In front it is
  // full in either case.
  yellowBar->SetFillAmount(!isHpBarInFront || !isLast ? 1 : 0);
  whiteBar->SetFillAmount(isLast ? 0 : 1);
  progressText->SetText(Utils::ShareText(1));
}
