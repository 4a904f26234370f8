#pragma once

#include <vector>

#include "features/shop/DearestOffer.h"
#include "features/shop/StoreConfirmDialogUIView.h"
#include "net/Command.h"
#include "ui/lists/ListOf.h"

struct AssertUpdate;

// The rules of the stores that the guild and the peak arena have.
namespace UnionStore {

// Without a guild, a row that asks for a guild level is locked.
bool checkIfUnlock(const UnionDailyShop& goods);
bool CanTakeForFree(const UnionDailyShop& goods);
// Open rows by price, then locked ones, then those with nothing left. Unknown items are left out.
std::vector<Ptr<UnionDailyShop>> Sorted(const List<Ptr<UnionDailyShop>>& rows);

}  // namespace UnionStore

// A card of such a store: locked, sold out, free or on sale.
class UnionStoreItem : public ElementHost {
  COMPONENT(UnionStoreItem, ElementHost)
 public:
  void Show(const Ptr<UnionDailyShop>& goods);
  Element<Node> dearestDot{this, "dearestDot"};

 private:
  void Locked(int32_t guildLevel);
  void Soldout();
  void Free(const UnionDailyShop& goods);
  void SellState(const UnionDailyShop& goods);
  void ShowOnly(Node* state);

  Element<PropsUI> cell{this, "ClickPropBtn"};
  Element<Button> ClickCardBtn{this, "ClickCardBtn"};
  Element<Text> NameText{this, "NameText"}, AmountText{this, "AmountText"};
  Element<Text> LockText{this, "LockText"};
  Element<Text> LimitTypeBuy{this, "LimitTypeBuy"}, LimitTypeFree{this, "LimitTypeFree"};
  Element<PriceLabel> CostText{this, "CostText"};
  Element<Node> BuyContainer{this, "BuyContainer"}, FreeContainer{this, "FreeContainer"};
  Element<Node> SoldOutContainer{this, "SoldOutContainer"}, LockContainer{this, "LockContainer"};
};

// Asks how many of a card's goods to buy.
class UnionStoreConfirmDialogUIView : public StoreConfirmDialogUIView {
  COMPONENT(UnionStoreConfirmDialogUIView, StoreConfirmDialogUIView)
};

SCREEN(UnionStoreConfirmDialogUI, .IsSnapshot = true)

// The cards of such a store. View files write <UnionStoreShelves/>.
//
//   shelf->Sell(Commands::BuyPeakShopItem, [this] { Reload(); });  // once
//   shelf->Show(reply->DailyShop);
class UnionStoreShelf : public ElementHost {
  COMPONENT(UnionStoreShelf, ElementHost)
 public:
  using Gains = List<Ptr<AssertUpdate>>;
  using BuyCommand = Command<Gains(int32_t configId, int32_t count)>;

  // Names the weekly dot that leads to the store, before the first Show.
  void FollowDot(RedPointConst point) { dearest.Follow(point); }
  // `reloadRows` runs after each purchase, when its goods are being shown, and after a refusal.
  void Sell(const BuyCommand& command, std::function<void()> reloadRows);
  void Show(const List<Ptr<UnionDailyShop>>& rows);

 private:
  void Choose(const Ptr<UnionDailyShop>& goods);
  void purchaseClick(const Ptr<UnionDailyShop>& goods, int32_t count);

  ListOf<UnionStoreItem> cards{this, "cards"};
  DearestOffer dearest;
  const BuyCommand* buy = nullptr;
  std::function<void()> reload;
};
