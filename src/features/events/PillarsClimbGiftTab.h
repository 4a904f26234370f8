#pragma once

#include "engine/ui/Text.h"
#include "features/events/LimitedOffer.h"
#include "features/packs/PackPrice.h"
#include "foundation/config/Shop.h"
#include "ui/UIContext.h"
#include "ui/common/RewardCells.h"
#include "ui/lists/ListOf.h"

struct DailyRechargeItemData;

class PillarsRechargePackageItem : public ElementHost {
  COMPONENT(PillarsRechargePackageItem, ElementHost)
 public:
  void Show(const LimitedOffer<RechargeConfig>& offer);
  // For a card outside the gift page, which shows the whole daily limit.
  void SetData(const DailyRechargeItemData& data);

 private:
  Element<Text> TitleText{this, "TitleText"}, LimitedTimeText{this, "LimitedTimeText"};
  Element<PackPriceLabel> PriceText{this, "PriceText"};
  Element<RewardCells> PropContainer{this, "PropContainer"};
  Element<Node> SoldoutContainer{this, "SoldoutContainer"};
  Element<Node> AvailableContainer{this, "AvailableContainer"}, RedPoint{this, "RedPoint"};
};

// The packs of the pillars. It asks for them when it is first shown, and counts purchases itself.
class PillarsClimbGiftTab : public UIView {
  COMPONENT(PillarsClimbGiftTab, UIView)
 public:
  Element<Button> BackBtn{this, "BackBtn"};

 protected:
  void OnStart() override;

 private:
  void ShowPacks();
  void purchase(const Ptr<RechargeConfig>& pack);

  ListOf<PillarsRechargePackageItem> cards{this, "packs"};
  Map<int32_t, int32_t> PackData;  // times bought, by id
};
