#include "features/shop/StoreShelf.h"

#include "features/shop/StoreConfirmDialogUIView.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/guild/Guild.h"
#include "ui/UIManager.h"
#include "ui/common/ShowRewardsThen.h"

namespace {

struct LimitTexts {
  const char *left, *full;
};

LimitTexts TextsOfLimit(int32_t limitType) {
  constexpr int32_t kWeekly = 2, kMonthly = 3;
  switch (limitType) {
    case kWeekly: return {"Common/weekly_purchase_restriction_des", "Shop/weekly_limit"};
    case kMonthly: return {"Common/monthly_purchase_restriction_des", "Shop/monthly_limit"};
    default: return {"Common/daily_purchase_restriction_des", "Shop/daily_limit"};
  }
}

}  // namespace

std::string PurchasesLeftText(const UnionDailyShop& goods) {
  return Localize(TextsOfLimit(goods.LimitType).left, goods.LimitCount);
}

void StoreShelf::OnStart() {
  unionDailyShops.OnFill([this](StoreItem& card, const Ptr<UnionDailyShop>& goods) {
    FillCard(card, *goods);
    card.dearestDot->SetActive(dearest.Is(goods));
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

bool StoreShelf::IsSoldOut(const UnionDailyShop& goods) const {
  return goods.LimitType > 0 && goods.LimitCount == 0;
}

std::string StoreShelf::LimitText(const UnionDailyShop& goods) const {
  if (goods.LimitType == 0) return "";
  if (!IsSoldOut(goods)) return PurchasesLeftText(goods);
  int32_t limit = FullLimit(goods);
  return limit > 0 ? Localize(TextsOfLimit(goods.LimitType).full, limit) : "";
}

void StoreShelf::FillCard(StoreItem& card, const UnionDailyShop& goods) const {
  if (IsSoldOut(goods)) {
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
      dialog, this, [this, goods](int32_t, int64_t count) { purchaseClick(*goods, count); });
}

void StoreShelf::purchaseClick(const UnionDailyShop& goods, int64_t count) {
  RequestPurchase(goods.ConfigId, count, ShowRewardsThen(WhileOpen([this] {
                    dearest = {};
                    Reload();
                  })));
}
