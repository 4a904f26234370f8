#include "features/shop/UnionStoreShelf.h"

#include <algorithm>
#include <tuple>

#include "data/DataManager.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/UIManager.h"
#include "ui/common/LimitText.h"
#include "ui/common/ShowRewardsThen.h"

COMPONENT_SOURCE(UnionStoreItem)
SCREEN_SOURCE(UnionStoreConfirmDialogUI)
COMPONENT_SOURCE(UnionStoreShelf)

bool UnionStore::checkIfUnlock(const UnionDailyShop& goods) {
  constexpr int32_t kByGuildLevel = 1;
  if (goods.UnlockType != kByGuildLevel) return true;
  auto& guild = Player().SelfUnionData;
  return !Player().UnionId.empty() && guild && guild->Level >= goods.UnlockRequire;
}

bool UnionStore::CanTakeForFree(const UnionDailyShop& goods) {
  return goods.BuyCostCount == 0 && checkIfUnlock(goods) && !goods.IsSoldOut();
}

std::vector<Ptr<UnionDailyShop>> UnionStore::Sorted(const List<Ptr<UnionDailyShop>>& rows) {
  std::vector<Ptr<UnionDailyShop>> sorted;
  for (auto& goods : rows)
    if (Lookup<PropsConfig>(goods->AssetId)) sorted.push_back(goods);
  std::ranges::stable_sort(sorted, {}, [](const Ptr<UnionDailyShop>& goods) {
    if (goods->IsSoldOut()) return std::tuple(2, 0);
    if (!checkIfUnlock(*goods)) return std::tuple(1, goods->ConfigId);
    return std::tuple(0, goods->BuyCostCount);
  });
  return sorted;
}

void UnionStoreItem::Show(const Ptr<UnionDailyShop>& goods) {
  cell->ShowItem(goods->AssetId, 0, true);
  AmountText->SetText(Utils::NumberToString(goods->AssetCount));
  NameText->SetText(ItemNameOf(goods->AssetId));
  if (!UnionStore::checkIfUnlock(*goods)) {
    Locked(goods->UnlockRequire);
  } else if (goods->IsSoldOut()) {
    Soldout();
  } else if (goods->BuyCostCount == 0) {
    Free(*goods);
  } else {
    SellState(*goods);
  }
}

void UnionStoreItem::Locked(int32_t guildLevel) {
  LockText->SetText(Localize("Shop/needs_guild_level", guildLevel));
  ShowOnly(LockContainer.Get());
}

void UnionStoreItem::Soldout() { ShowOnly(SoldOutContainer.Get()); }

void UnionStoreItem::Free(const UnionDailyShop& goods) {
  LimitTypeFree->SetText(LimitText(goods));
  ShowOnly(FreeContainer.Get());
}

void UnionStoreItem::SellState(const UnionDailyShop& goods) {
  LimitTypeBuy->SetText(LimitText(goods));
  CostText->ShowCost(goods.BuyCostId, goods.BuyCostCount);
  ShowOnly(BuyContainer.Get());
}

void UnionStoreItem::ShowOnly(Node* state) {
  for (Node* each :
       {BuyContainer.Get(), FreeContainer.Get(), SoldOutContainer.Get(), LockContainer.Get()})
    each->SetActive(each == state);
  ClickCardBtn->SetInteractable(state == BuyContainer.Get() || state == FreeContainer.Get());
}

void UnionStoreShelf::Sell(const BuyCommand& command, std::function<void()> reloadRows) {
  buy = &command;
  reload = std::move(reloadRows);
  cards.OnTap("ClickCardBtn", [this](const Ptr<UnionDailyShop>& goods) { Choose(goods); });
  cards.OnFill([this](UnionStoreItem& card, const Ptr<UnionDailyShop>& goods) {
    card.dearestDot->SetActive(dearest.HasDot(goods));
  });
}

void UnionStoreShelf::Show(const List<Ptr<UnionDailyShop>>& rows) {
  auto sorted = UnionStore::Sorted(rows);
  dearest.PutForward(sorted);
  cards.Show(sorted);
}

void UnionStoreShelf::Choose(const Ptr<UnionDailyShop>& goods) {
  if (goods->BuyCostCount == 0)
    return purchaseClick(goods, goods->IsLimited() ? goods->LimitCount : 1);
  auto* dialog = UIManager::Instance().Open<UnionStoreConfirmDialogUIContext>(
      goods, Lookup<PropsConfig>(goods->AssetId));
  BuyConfirmView::WhenChosen(dialog, this, [this, goods](int32_t, int64_t count) {
    purchaseClick(goods, int32_t(count));
  });
}

void UnionStoreShelf::purchaseClick(const Ptr<UnionDailyShop>& goods, int32_t count) {
  dearest.HideDot();
  cards.Refresh();
  auto onBought = WhileOpen([this, goods, count] {
    cards.Show(AfterPurchase(cards.Records(), goods, count));
    reload();
  });
  (*buy)(goods->ConfigId, count, ShowRewardsThen(onBought));
}
