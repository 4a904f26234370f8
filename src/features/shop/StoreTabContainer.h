#pragma once

#include "features/shop/StoreShelf.h"
#include "ui/UIContext.h"

// The page of the shop that sells goods for gems.
class StoreTabContainer : public StoreShelf {
  COMPONENT(StoreTabContainer, StoreShelf)
 protected:
  void RequestGoods(OnReply<Goods> onReply) override;
  void RequestPurchase(int32_t configId, int64_t count, OnReply<Gains> onReply) override;
  RedPointConst Dot() const override { return RedPointConst::Shop_Store; }
};

// The same goods on plainer cards.
class PlainStoreShelf : public StoreTabContainer {
  COMPONENT(PlainStoreShelf, StoreTabContainer)
 protected:
  void FillCard(StoreItem& card, const UnionDailyShop& goods) const override;
};

// The store as a screen of its own, with a PlainStoreShelf.
class StoreUIView : public UIView {
  COMPONENT(StoreUIView, UIView)
};

SCREEN(StoreUI)
