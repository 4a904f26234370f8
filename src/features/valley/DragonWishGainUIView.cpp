/*
 * Shows won prizes one after another in a grid sized beforehand. OnShow stores the prizes and
 * starts the clock, DoUpdate adds at most one cell per call when the delay has passed, and OnTap
 * drops the delay or closes the window.
 */
#include "features/valley/DragonWishGainUIView.h"

#include <algorithm>

#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/ui/LayoutGroups.h"
#include "records/Common.h"

COMPONENT_SOURCE(DragonWishGainItem)
SCREEN_SOURCE(DragonWishGainUI)

void DragonWishGainItem::Init(const BattleReward& reward, float elapsed, bool skipAnimation) {
  if (!skipAnimation) cell->fixedTime = elapsed;
  cell->ShowReward(reward);
  effectSkeleton->node->SetActive(!skipAnimation);
  effectSkeleton->State().Clear(0);
  if (skipAnimation) return;
  // The cell starts at nothing and grows to full size; a skipped animation returns above and
  // leaves its scale alone.
  cell->node->SetLocalScale(0);
  Tween::Scale(cell->node, 1, scaleDuration);
  effectSkeleton->State().Play(0, "boxeffect", false);
}

void DragonWishGainUIView::OnShow(List<Ptr<AssertUpdate>> prizes) {
  rewards = prizes;
  playTime = startTime = Time::Game();
  btnMask->OnClick([this] { OnTap(); });
  MakeRoom();
  // With no prizes DoUpdate never reaches a last one, so the hint must show at once.
  closeHint->SetAlpha(rewards.empty() ? 1 : 0);
}

// The grid has its final size from the start, so that no prize moves when the next one appears.
void DragonWishGainUIView::MakeRoom() {
  auto* grid = layerContent->Get<Layouts::Grid>();
  // Ten prizes in a grid of 5 columns take (10 + 5 - 1) / 5 = 2 rows. An empty list counts as one,
  // which avoids dividing by 0.
  int count = std::max(int(rewards.size()), 1);
  int columns = std::min(count, grid->Count()), rows = (count + columns - 1) / columns;
  layerContent->SetSize({grid->Cell().x * float(columns), grid->Cell().y * float(rows)});
}

void DragonWishGainUIView::DoUpdate() {
  double now = Time::Game();
  if (playIndex >= rewards.size() || now - playTime < delayTime) return;
  playTime = now;
  Node* cell = cellTemplate->Clone(layerContent, "prize");
  cell->SetActive(true);
  cell->Get<DragonWishGainItem>()->Init(*rewards[playIndex++], float(now - startTime),
                                        delayTime == 0);
  if (playIndex == rewards.size()) closeHint->SetAlpha(1);
}

void DragonWishGainUIView::OnTap() {
  bool isPlay = playIndex < rewards.size();
  if (!isPlay) return Close();
  // The remaining prizes now follow one per update, without their animation.
  delayTime = 0;
}
