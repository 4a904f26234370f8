#include "features/arena/peak/TopBattleStoreUIView.h"

#include "net/commands/Arena.h"
#include "progress/redpoints/SpendingDots.h"
#include "records/guild/Guild.h"

SCREEN_SOURCE(TopBattleStoreUI)

void TopBattleStoreUIView::OnStart() {
  shelf->Sell(Commands::BuyPeakShopItem, [this] { Reload(); });
  shelf->FollowDot(RedPointConst::Fuben_TopBattle_Store_Goods);
  SpendingDots::Take(RedPointConst::Fuben_TopBattle_Store_Free);
  Asks([this] { Reload(); });
}

void TopBattleStoreUIView::Reload() {
  Commands::GetPeakShopData(WhileOpen([this, request = ++lastRequest](const Ptr<UnionData>& store) {
    if (request == lastRequest && store && !store->DailyShop.IsNone())
      shelf->Show(store->DailyShop);
  }));
}
