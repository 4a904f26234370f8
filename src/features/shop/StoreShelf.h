#pragma once

#include "features/shop/DearestOffer.h"
#include "features/shop/StoreItem.h"
#include "net/Command.h"
#include "progress/RedPointConst.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

struct AssertUpdate;

// The goods of a store: asks for them when it is first shown, sells them through the quantity
// dialog, and asks again after each purchase. A store derives from it, names its two commands, and
// stands on a node that holds a <StoreShelves/>.
class StoreShelf : public UIView {
  COMPONENT_BASE(StoreShelf, UIView)
 protected:
  using Goods = List<Ptr<UnionDailyShop>>;
  using Gains = List<Ptr<AssertUpdate>>;

  void OnStart() override;

  virtual void RequestGoods(OnReply<Goods> onReply) = 0;
  virtual void RequestPurchase(int32_t configId, int64_t count, OnReply<Gains> onReply) = 0;

  virtual void FillCard(StoreItem& card, const UnionDailyShop& goods) const;
  // The weekly dot that leads to the store, if it has one: see DearestOffer.
  virtual RedPointConst Dot() const { return RedPointConst::None; }

 private:
  void Reload();
  void AskQuantity(const Ptr<UnionDailyShop>& goods);
  void purchaseClick(const Ptr<UnionDailyShop>& goods, int64_t count);

  ListOf<StoreItem> unionDailyShops{this, "shelves"};
  DearestOffer dearest;
  int32_t lastRequest = 0;
};
