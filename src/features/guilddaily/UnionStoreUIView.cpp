/*
 * Fills two shelves from one guild record and asks for that record again after a purchase. Replies
 * go from FetchUpdatedData to ShowRows, which also sets the red dot to the number of daily rows
 * that can be taken for free.
 */
#include "features/guilddaily/UnionStoreUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "net/commands/Guild.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Player.h"
#include "records/guild/Guild.h"

SCREEN_SOURCE(UnionStoreUI)

void UnionStoreUIView::OnStart() {
  for (UnionStoreShelf* shelf : {UnionShelf.Get(), HonorShelf.Get()})
    shelf->Sell(Commands::BuyUnionShopItem, [this] { FetchUpdatedData(); });
  UnionShelf->FollowDot(RedPointConst::Union_StoreCoins);
  // The guide to an item's sources also leads here, where a player without a guild finds nothing.
  if (Player().UnionId.empty()) ShowRows({});
  Asks([this] { FetchUpdatedData(); });
}

void UnionStoreUIView::FetchUpdatedData() {
  Commands::GetUnionShopData(
      WhileOpen([this, request = ++lastRequest](const Ptr<UnionData>& store) {
        // Only the reply to the newest request is shown: if requests 1 and 2 are both open, the
        // reply to 1 is dropped even when it comes last.
        if (request == lastRequest && store) ShowRows(*store);
      }));
}

void UnionStoreUIView::ShowRows(const UnionData& store) {
  UnionShelf->Show(store.DailyShop);
  HonorShelf->Show(store.WeeklyShop);
  // The second tab's button goes away when there are no weekly rows, so the player is moved off
  // that tab first.
  if (store.WeeklyShop.empty()) tabs->SetSelectedIndex(0);
  HonorBtn->SetActive(!store.WeeklyShop.empty());
  auto freeRows = std::ranges::count_if(UnionStore::Sorted(store.DailyShop), [](auto& goods) {
    return UnionStore::CanTakeForFree(*goods);
  });
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::Union_Store, int32_t(freeRows));
}
