#pragma once

#include "features/backpack/ItemCells.h"
#include "features/packs/PackPrice.h"
#include "ui/UIContext.h"
#include "ui/common/RewardCells.h"

struct RechargeConfig;

// A gift that can be bought once a day.
class DailyRechargeItem : public ElementHost {
  COMPONENT(DailyRechargeItem, ElementHost)
 public:
  Element<Button> BuyBtn{this, "BuyBtn"};
  Ptr<RechargeConfig> config;

  // A pack without a row is hidden.
  void SetData(int32_t id, bool bought);

 private:
  Element<Text> TitleText{this, "TitleText"}, LimitedTimeText{this, "LimitedTimeText"};
  Element<PackPriceLabel> PriceText{this, "PriceText"};
  Element<RewardCells> PropContainer{this, "PropContainer"};
  Element<Node> SoldoutContainer{this, "SoldoutContainer"};
  Element<Node> AvailableContainer{this, "AvailableContainer"};
};

// The daily gifts: one that is free, and a few that cost star diamonds.
class BusinessDailyChargeUIView : public UIView {
  COMPONENT(BusinessDailyChargeUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void RefreshUI();
  void ShowFreeGift(bool isClaimed);
  void ClaimFreeGift();

  Element<BackpackGoodsItem> objFreeProp{this, "objFreeProp"};
  std::vector<Ref<DailyRechargeItem>> items;  // the first is for the main gift
};

SCREEN(BusinessDailyChargeUI, .ScreenFillRate = 1000)
