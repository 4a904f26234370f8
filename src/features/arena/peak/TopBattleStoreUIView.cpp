#include "features/arena/peak/TopBattleStoreUIView.h"

#include <algorithm>

#include "net/commands/Arena.h"
#include "progress/redpoints/SpendingDots.h"
#include "records/guild/Guild.h"

SCREEN_SOURCE(TopBattleStoreUI)

void TopBattleStoreUIView::OnStart() {
  shelf->Sell(Commands::BuyPeakShopItem, [this] { Reload(); });
  shelf->FollowDot(RedPointConst::Fuben_TopBattle_Store_Goods);
  Asks([this] { Reload(); });
}

void TopBattleStoreUIView::Reload() {
  Commands::GetPeakShopData(WhileOpen([this, request = ++lastRequest](const Ptr<UnionData>& store) {
    if (request != lastRequest || !store || store->DailyShop.IsNone()) return;
    shelf->Show(store->DailyShop);
    auto isFree = [](auto& goods) { return UnionStore::CanTakeForFree(*goods); };
    if (std::ranges::none_of(UnionStore::Sorted(store->DailyShop), isFree))
      SpendingDots::Take(RedPointConst::Fuben_TopBattle_Store_Free);
  }));
}
