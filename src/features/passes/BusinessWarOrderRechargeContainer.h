#pragma once

#include "engine/ui/Slider.h"
#include "features/backpack/GoodsCells.h"
#include "features/passes/TimedPage.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/PriceLabel.h"

struct RechargeConfig;
struct WarOrderGiftPackData;

namespace Passes {
// Whether enough packs have been bought for the next gift.
bool IsPackGiftDue(const WarOrderGiftPackData& packs);
}  // namespace Passes

// A pack that is sold once in a season.
class BusinessWarOrderRechargeItem : public UIView {
  COMPONENT(BusinessWarOrderRechargeItem, UIView)
 public:
  void Show(const Ptr<RechargeConfig>& pack);
  void updateBtn(bool isBought);

 private:
  Element<Image> BgImage{this, "BgImage"};
  Element<Text> TitleText{this, "TitleText"};
  Element<PriceLabel> MoneyText{this, "MoneyText"};
  Element<GoodsCells> goods{this, "goods"};
  Element<Node> BtnReceive{this, "BtnReceive"}, NodeReceived{this, "NodeReceived"};
};

// The packs of the season pass, with a free gift for each day and gifts for buying several.
class BusinessWarOrderRechargeContainer : public TimedPage {
  COMPONENT(BusinessWarOrderRechargeContainer, TimedPage)
 public:
  void Request() override;

 protected:
  void OnBind() override;
  void OnStart() override {
    Asks([this] { Request(); });
  }

 private:
  void InitView();
  void InitDaily();
  void InitAccumulate();
  void ClaimDaily();
  void ClaimAccumulated();
  void Buy(const Ptr<RechargeConfig>& pack);
  bool GetIsBuy(int32_t id) const;

  ListOf<BusinessWarOrderRechargeItem> packs{this, "packs"};
  Element<GoodsCells> goodsItem{this, "goodsItem"},
      AccumulateGoodsItem{this, "AccumulateGoodsItem"};
  Element<Node> accumulated{this, "accumulated"};
  Element<Text> AccumulateText{this, "AccumulateText"},
      AccumulateTipText{this, "AccumulateTipText"};
  Element<Slider> AccumulateImage{this, "AccumulateImage"};
  Ptr<WarOrderGiftPackData> data;
};
