#pragma once

#include "features/shop/StoreShelf.h"
#include "ui/UIContext.h"

// The page of the shop that sells goods for gems.
class StoreTabContainer : public StoreShelf {
  COMPONENT(StoreTabContainer, StoreShelf)
 protected:
  void RequestGoods(OnReply<Goods> onReply) override;
  void RequestPurchase(int32_t configId, int64_t count, OnReply<Gains> onReply) override;
  int32_t FullLimit(const UnionDailyShop& goods) const override;
  bool CanPay(const UnionDailyShop& goods, int64_t count) const override;
  RedPointConst Dot() const override { return RedPointConst::Shop_Store; }
};

// The same goods on plainer cards. It leaves it to the server to say whether the player can pay.
class PlainStoreShelf : public StoreTabContainer {
  COMPONENT(PlainStoreShelf, StoreTabContainer)
 protected:
  bool CanPay(const UnionDailyShop&, int64_t) const override { return true; }
  void FillCard(StoreItem& card, const UnionDailyShop& goods) const override;
};

// The store as a screen of its own, with a PlainStoreShelf.
class StoreUIView : public UIView {
  COMPONENT(StoreUIView, UIView)
};

SCREEN(StoreUI)
