#pragma once

#include "ui/common/BuyConfirmView.h"
#include "ui/common/PropsUI.h"
#include "ui/widgets/PriceLabel.h"
#include "ui/widgets/QuantityPicker.h"

struct ShopConfig;

// Asks how many of an item to use, or how many times to redeem a row of ShopConfig. The opener
// sends the command, from `BuyConfirmCallback`, which gets the id that the dialog was opened with.
class UnionBossUsePropDialogUIView : public BuyConfirmView {
  COMPONENT(UnionBossUsePropDialogUIView, BuyConfirmView)
 public:
  static constexpr int32_t kNoExchange = -1;

  std::string LimitCountTips;

  // With a count of the exchanges made so far, the id is a row's; otherwise it is an item's.
  void OnShow(int32_t id, int32_t exchanged = kNoExchange);

 protected:
  void OnStart() override;

 private:
  void ShowItem(int32_t itemId);
  int64_t CountExchangesLeft() const;
  void ShowCount(int64_t count);
  void onPurchaseClick();

  Element<PropsUI> IconImage{this, "IconImage"};
  Element<Text> DialogTitleText{this, "txtTitle"}, TitleText{this, "TitleText"};
  Element<Text> OwnText{this, "OwnText"}, DescText{this, "DescText"};
  Element<Text> PurchaseAmountText{this, "PurchaseAmountText"}, LimitText{this, "LimitText"};
  Element<PriceLabel> CostText{this, "CostText"};
  Element<QuantityPicker> quantity{this, "quantity"};
  Element<Button> PurchaseBtn{this, "PurchaseBtn"};

  int32_t propId = 0, exchangedCount = 0;
  bool showExchange = false;
  Ptr<ShopConfig> shopConfig;
  int64_t LimitCount = 0;
};

SCREEN(UnionBossUsePropDialogUI, .Layer = UILayer::Top)
