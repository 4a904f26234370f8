/*
 * Lets the player choose how many Sea Breezes to spend on more travels, and sends the choice.
 * Recount derives `own` and `max` and fits `use` between them; the slider and the two step buttons
 * then change `use`. The texts and buttons are drawn from these three.
 */
#include "features/goddesses/FairyAddItemUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "features/goddesses/GoddessTexts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "net/commands/Goddesses.h"
#include "ui/common/PropsUI.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(FairyAddItemUI)

void FairyAddItemUIView::OnStart() {
  node->GetInChildren<PropsUI>()->ShowItem(Props::SeaBreeze);
  AddBtn->OnClick([this] { AddBtnClick(); });
  ReduceBtn->OnClick([this] { ReduceBtnClick(); });
  UseButton->OnClick([this] { UseButtonClick(); });
  UseSlider->OnChange([this](float value) {
    // With nothing owned the slider ranges to 1 while `max` is 0, so the cap keeps `use` at 0.
    use = int32_t(std::min<double>(value, max));
    ShowUse();
  });
  Shows(EventOf(GameEventDef::EVNET_UPDATE_PROPS, Props::SeaBreeze), [this] { Recount(); });
}

// One is chosen to begin with, and what the player has chosen stays.
void FairyAddItemUIView::Recount() {
  auto& goddesses = Goddesses::Stored();
  own = std::max<int64_t>(DataManager::Instance().GetPropsCount(Props::SeaBreeze), 0);
  // With 7 of 10 travels counted and 5 items owned, max is 3; with 2 owned it is 2. `own` was
  // raised to at least 0 above because the clamp needs bounds in order.
  max = int32_t(std::clamp<int64_t>(int64_t(goddesses.MaxTravel) - goddesses.TravelCount, 0, own));
  // With a max of 3, a choice of 0 becomes 1 and 5 becomes 3. With a max of 0 it is 0.
  use = std::clamp(use, std::min(max, 1), max);
  // 0 lies within both the old and the new range, so changing the range needn't move the value and
  // disturb `use`.
  UseSlider->SetValueSilently(0);
  UseSlider->SetRange(0, own < 1 ? 1 : float(max));
  UseSlider->SetInteractable(own >= 1);
  updateUI();
}

void FairyAddItemUIView::updateUI() {
  UseSlider->SetValueSilently(own < 1 ? 1 : float(use));
  OwnText->SetText(Localize("Common/labelled", Localize("Common/owned"), own));
  ShowUse();
}

void FairyAddItemUIView::ShowUse() {
  UseText->SetText(Localize("Common/labelled", Localize("Common/use"), use));
  ReduceBtn->SetInteractable(use > 0);
  UseButton->node->Get<ButtonLook>()->ShowChosen(use > 0);
}

void FairyAddItemUIView::AddBtnClick() {
  if (!GetPropsCountIsMeet(Props::SeaBreeze, 1, true)) return;
  if (use >= max) return Toast::Show("Common/exceeded_des");
  ++use;
  updateUI();
}

void FairyAddItemUIView::ReduceBtnClick() {
  // 0 can be chosen here, and UseButtonClick then sends nothing.
  use = std::max(use - 1, 0);
  updateUI();
}

// The opener is told also when the pop-up has been closed before the reply.
void FairyAddItemUIView::UseButtonClick() {
  if (max < 1) return AddBtnClick();  // says what is missing
  if (use < 1) return;
  auto startOver = WhileOpen([this] {
    // Recount keeps an earlier choice, so without this line the amount just spent would stay
    // selected.
    use = 1;
    Recount();
  });
  // The callback holds its own copy of the opener's action and doesn't reach for it through the
  // pop-up, which may be gone by then.
  Commands::AddFairyTravelCount(use, [startOver, refresh = TravelCountRefreshAction]() mutable {
    Toast::Show("Common/successful");
    startOver();
    refresh();
  });
}
