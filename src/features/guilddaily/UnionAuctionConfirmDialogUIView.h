/*
 * Declares a dialog that is opened with a price in gems and reports a confirmation through its
 * callback.
 */
#pragma once

#include <functional>

#include "engine/ui/Button.h"
#include "ui/UIContext.h"
#include "ui/widgets/PriceLabel.h"

// Asks whether to buy the trader's lot.
class UnionAuctionConfirmDialogUIView : public UIView {
  COMPONENT(UnionAuctionConfirmDialogUIView, UIView)
 public:
  // May stay empty; confirming then just closes.
  std::function<void()> confirmCallback;

 protected:
  void OnShow(int32_t gems);
  void OnStart() override;

 private:
  Element<Button> confirmBtn{this, "Confirm"};
  Element<PriceLabel> cost{this, "cost"};
};

SCREEN(UnionAuctionConfirmDialogUI)
