/*
 * Declares a shelf that gives StoreShelf its source of goods, its purchase command and its red
 * dot, and a screen class that adds no behaviour to UIView.
 */
#pragma once

#include "features/shop/StoreShelf.h"
#include "ui/UIContext.h"

// The goods that dragon scales buy.
class BlackMarketShelf : public StoreShelf {
  COMPONENT(BlackMarketShelf, StoreShelf)
 protected:
  void RequestGoods(OnReply<Goods> onReply) override;
  void RequestPurchase(int32_t configId, int64_t count, OnReply<Gains> onReply) override;
  RedPointConst Dot() const override { return RedPointConst::DragonKingdom_Market; }
};

class DKBlackMarketUIView : public UIView {
  COMPONENT(DKBlackMarketUIView, UIView)
};

SCREEN(DKBlackMarketUI, .Layer = UILayer::Top)
