#include "features/guilddaily/UnionAuctionConfirmDialogUIView.h"

SCREEN_SOURCE(UnionAuctionConfirmDialogUI)

void UnionAuctionConfirmDialogUIView::OnShow(std::string, std::string costId,
                                             std::string costCount) {
  cost->SetActive(!costId.empty() && !costCount.empty());
  if (!cost->ActiveSelf()) return;
  CostIcon->SetSprite(costId);
  DiamondText->SetText(costCount);
}

bool UnionAuctionConfirmDialogUIView::Invoke(std::string_view operation,
                                             std::string_view argument) {
  if (operation != "Confirm") return UIView::Invoke(operation, argument);
  if (confirmCallback) confirmCallback();
  Close();
  return true;
}
