#include "features/shop/StoreShelf.h"

#include "features/shop/StoreConfirmDialogUIView.h"
#include "foundation/config/Items.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/guild/Guild.h"
#include "ui/UIManager.h"
#include "ui/common/LimitText.h"
#include "ui/common/ShowRewardsThen.h"

void StoreShelf::OnStart() {
  unionDailyShops.OnFill([this](StoreItem& card, const Ptr<UnionDailyShop>& goods) {
    FillCard(card, *goods);
    card.dearestDot->SetActive(dearest.HasDot(goods));
  });
  unionDailyShops.OnTap("BuyBtn", [this](const Ptr<UnionDailyShop>& goods) { AskQuantity(goods); });
  dearest.Follow(Dot());
  Asks([this] { Reload(); });
}

void StoreShelf::Reload() {
  RequestGoods(WhileOpen([this, request = ++lastRequest](const Goods& reply) {
    if (request != lastRequest) return;
    std::vector<Ptr<UnionDailyShop>> known;
    for (auto& goods : reply)
      if (Lookup<PropsConfig>(goods->AssetId)) known.push_back(goods);
    dearest.PutForward(known);
    unionDailyShops.Show(known);
  }));
}

void StoreShelf::FillCard(StoreItem& card, const UnionDailyShop& goods) const {
  if (goods.IsSoldOut()) {
    card.Soldout();
  } else if (goods.BuyCostCount != 0) {
    card.SellState(goods.BuyCostId, goods.BuyCostCount);
  } else {
    return;
  }
  card.LimitTypeBuy->SetText(LimitText(goods));
}

void StoreShelf::AskQuantity(const Ptr<UnionDailyShop>& goods) {
  auto* dialog = UIManager::Instance().Open<StoreConfirmDialogUIContext>(
      goods, Lookup<PropsConfig>(goods->AssetId));
  BuyConfirmView::WhenChosen(
      dialog, this, [this, goods](int32_t, int64_t count) { purchaseClick(goods, count); });
}

void StoreShelf::purchaseClick(const Ptr<UnionDailyShop>& goods, int64_t count) {
  dearest.HideDot();
  unionDailyShops.Refresh();
  auto onBought = WhileOpen([this, goods, count] {
    unionDailyShops.Show(AfterPurchase(unionDailyShops.Records(), goods, count));
    Reload();
  });
  RequestPurchase(goods->ConfigId, count, ShowRewardsThen(onBought));
}
