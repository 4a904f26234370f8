#include "ui/common/WatchAdConfirmDialogUIView.h"

#include "engine/base/Utf8.h"
#include "foundation/config/Items.h"
#include "records/Lookup.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(WatchAdConfirmDialogUI)

void WatchAdConfirmDialogUIView::OnShow(std::string text, int32_t costId, int64_t cost) {
  Content->SetText(text);
  DiamondText->node->SetActive(costId != 0);
  CostIcon->node->SetActive(costId != 0);
  if (costId == 0) return;
  DiamondText->SetText(std::to_string(cost));
  if (auto& row = Lookup<PropsConfig>(costId)) CostIcon->SetSprite(row->Icon);
}

void WatchAdConfirmDialogUIView::OnStart() {
  payBtn->OnClick([this] {
    if (confirmCallback) confirmCallback();
    Close();
  });
  watchBtn->OnClick([this] {
    auto reward = WhileOpen([this] {
      if (cancelCallback) cancelCallback();
      Close();
    });
    if (!ShowVideo || !ShowVideo(reward)) Toast::Show("Common/ads_not_available");
  });
}
