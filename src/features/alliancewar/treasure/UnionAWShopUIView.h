/*
 * Fits the war shop into the common store shelf, which gets its goods, its purchases and its red
 * dot through the three overrides, and declares the shop's screen.
 */
#pragma once

#include "features/shop/StoreShelf.h"
#include "ui/UIContext.h"

// The goods that war medals buy.
class AWStoreTabContainer : public StoreShelf {
  COMPONENT(AWStoreTabContainer, StoreShelf)
 protected:
  void RequestGoods(OnReply<Goods> onReply) override;
  void RequestPurchase(int32_t configId, int64_t count, OnReply<Gains> onReply) override;
  RedPointConst Dot() const override { return RedPointConst::AllianceWarStore; }
};

class UnionAWShopUIView : public UIView {
  COMPONENT(UnionAWShopUIView, UIView)
 protected:
  void OnStart() override;
};

SCREEN(UnionAWShopUI)
