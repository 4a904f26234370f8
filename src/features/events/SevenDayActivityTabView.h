#pragma once

#include "features/events/LimitedOffer.h"
#include "features/packs/RechargePackageItem.h"
#include "foundation/config/Shop.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/ButtonLook.h"

// The two tabs of the trial that sell something.

// A row of the exchange: tokens for goods.
class ExchangeActivityItem : public ElementHost {
  COMPONENT(ExchangeActivityItem, ElementHost, priceColor, shortColor)
 public:
  void Show(const LimitedOffer<ShopConfig>& offer);

 private:
  Color priceColor, shortColor;  // of what it takes, and of what the player can't pay
  Element<Text> TitleText{this, "TitleText"}, DiscountText{this, "DiscountText"};
  Element<PropsWithAnim> Prop1{this, "Prop1"}, Prop2{this, "Prop2"};
  Element<Node> SoldoutContainer{this, "SoldoutContainer"};
  Element<Node> AvailableContainer{this, "AvailableContainer"}, RedPoint{this, "RedPoint"};
  Element<ButtonLook> BuyBtn{this, "BuyBtn"};
};

class SevenDayExchangeTabView : public UIView {
  COMPONENT(SevenDayExchangeTabView, UIView)
 public:
  // The times that each row of ShopConfig has been exchanged.
  void SetExchangeData(const Map<int32_t, int32_t>& data);

 protected:
  void OnBind() override;
  void OnStart() override;

 private:
  void AskHowMany(const LimitedOffer<ShopConfig>& offer);
  void Exchange(int32_t id, int32_t count);

  ListOf<ExchangeActivityItem> rows{this, "exchanges"};
  Map<int32_t, int32_t> ExchangedData;
};

class SevenDayPackTabView : public ElementHost {
  COMPONENT(SevenDayPackTabView, ElementHost)
 public:
  // The times that each row of RechargeConfig has been bought.
  void SetPackData(const Map<int32_t, int32_t>& data);

 protected:
  void OnBind() override;

 private:
  void Buy(const Ptr<RechargeConfig>& pack);

  ListOf<RechargePackageItem> packs{this, "packs"};
  Map<int32_t, int32_t> PackData;
};
