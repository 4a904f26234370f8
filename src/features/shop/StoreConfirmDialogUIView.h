#pragma once

#include "ui/common/BuyConfirmView.h"
#include "ui/common/PropsUI.h"
#include "ui/widgets/PriceLabel.h"
#include "ui/widgets/QuantityPicker.h"

struct UnionDailyShop;

// Returns the most that the dialog offers to a player who owns so much of the row's currency. A
// row with a limit isn't capped by that.
int64_t MaxPurchases(const UnionDailyShop& goods, int64_t owned);

// Asks how many of a store's row to buy. The opener buys them, from `BuyConfirmCallback`.
class StoreConfirmDialogUIView : public BuyConfirmView {
  COMPONENT(StoreConfirmDialogUIView, BuyConfirmView)
 protected:
  void OnShow(Ptr<UnionDailyShop> goods, Ptr<PropsConfig> item, std::string limitCountTips = {});
  void OnStart() override;

 private:
  void ShowCount(int64_t count);
  void Purchase();

  Element<PropsUI> cell{this, "cell"};
  Element<Text> TitleText{this, "TitleText"}, DescText{this, "DescText"}, OwnText{this, "OwnText"};
  Element<Text> txtOwned{this, "txtOwned"};  // of the currency
  Element<Text> Amountlext{this, "AmountText"}, PurchaseAmountText{this, "PurchaseAmountText"};
  Element<Text> LimitText{this, "LimitText"};
  Element<PriceLabel> CostText{this, "CostText"};
  Element<QuantityPicker> quantity{this, "quantity"};
  Element<Button> PurchaseBtn{this, "PurchaseBtn"};
  Ptr<UnionDailyShop> data;
};

SCREEN(StoreConfirmDialogUI, .Layer = UILayer::Top, .IsSnapshot = true)
