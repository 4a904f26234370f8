#include "features/guilddaily/UnionAuctionConfirmDialogUIView.h"

SCREEN_SOURCE(UnionAuctionConfirmDialogUI)

void UnionAuctionConfirmDialogUIView::OnShow(std::string, std::string costId,
                                             std::string costCount) {
  cost->SetActive(!costId.empty() && !costCount.empty());
  if (!cost->ActiveSelf()) return;
  CostIcon->SetSprite(costId);
  DiamondText->SetText(costCount);
}

void UnionAuctionConfirmDialogUIView::OnStart() {
  confirmBtn->OnClick([this] {
    if (confirmCallback) confirmCallback();
    Close();
  });
}
