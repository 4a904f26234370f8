/*
 * Shows a price in gems; confirming runs the callback, if one is set, and then closes the dialog.
 */
#include "features/guilddaily/UnionAuctionConfirmDialogUIView.h"

#include "foundation/config/Props.h"

SCREEN_SOURCE(UnionAuctionConfirmDialogUI)

void UnionAuctionConfirmDialogUIView::OnShow(int32_t gems) { cost->ShowCost(Props::Gems, gems); }

void UnionAuctionConfirmDialogUIView::OnStart() {
  confirmBtn->OnClick([this] {
    if (confirmCallback) confirmCallback();
    Close();
  });
}
