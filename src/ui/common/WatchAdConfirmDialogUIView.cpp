/*
 * Lets the player get an offer by paying or by watching a video. OnShow keeps the price for the
 * pay button, and each way ends in its own callback, which runs before the dialog closes.
 */
#include "ui/common/WatchAdConfirmDialogUIView.h"

#include "data/DataManager.h"
#include "foundation/config/Items.h"
#include "records/Lookup.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(WatchAdConfirmDialogUI)

void WatchAdConfirmDialogUIView::OnShow(std::string text, int32_t costId, int64_t cost) {
  Content->SetText(text);
  costItem = costId;
  costCount = cost;
  DiamondText->node->SetActive(costId != 0);
  CostIcon->node->SetActive(costId != 0);
  if (costId == 0) return;
  DiamondText->SetText(std::to_string(cost));
  if (!GetPropsCountIsMeet(costId, cost, false)) DiamondText->SetColor(GetValue<Color>("tooDear"));
  if (auto& row = Lookup<PropsConfig>(costId)) CostIcon->SetSprite(row->Icon);
}

void WatchAdConfirmDialogUIView::OnStart() {
  payBtn->OnClick([this] {
    // Checked anew, since the balance may have changed since OnShow. Too little skips the callback
    // but still closes the dialog.
    bool canPay = costItem == 0 || GetPropsCountIsMeet(costItem, costCount, true);
    if (canPay && confirmCallback) confirmCallback();
    Close();
  });
  watchBtn->OnClick([this] {
    auto reward = WhileOpen([this] {
      if (cancelCallback) cancelCallback();
      Close();
    });
    // Without a video the dialog stays open, so paying remains possible.
    if (!ShowVideo(reward)) Toast::Show("Common/ads_not_available");
  });
}
