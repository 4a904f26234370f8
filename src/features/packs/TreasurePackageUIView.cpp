/*
 * Sells three fixed packs on one page with a tab for each. The server's reply sets their IsBuy
 * flags, FillPage hands them to the tabs, and the tabs report the selected pack to OnPackReported.
 * That keeps the pack in BuyPackData, from which Buy takes its order.
 */
#include "features/packs/TreasurePackageUIView.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "features/shop/Spending.h"
#include "foundation/config/Shop.h"
#include "net/commands/Shop.h"
#include "records/Lookup.h"
#include "records/Shop.h"
#include "ui/common/LimitText.h"

SCREEN_SOURCE(TreasurePackageUI)

void TreasurePackageUIView::OnStart() {
  for (int32_t id : {1611, 1612, 1613}) packs.push_back(LimitGiftPack::GetLimitGiftPack(id));
  page->BuyButton->OnClick([this] { Buy(); });
  page->SetOnTabSelect([this](const Ptr<LimitGiftPack>& pack) { OnPackReported(pack); });

  auto onReply = [this](const Ptr<DailyRechargeData>& today) {
    if (!today) return;
    // The page is inactive until the first reply, which therefore fills it even if no flag
    // changes. Later replies fill it only after a change, to leave the player's tab alone.
    bool hasChanged = !page->Active();
    for (auto& pack : packs) {
      auto entry = FirstWith(&DailyRechargeItemData::Id, pack->Id, today->List);
      bool isBought = entry && entry->Num > 0;
      // exchange stores the new flag and returns the old one. With |= it runs for each pack, even
      // after a change has been found.
      hasChanged |= std::exchange(pack->IsBuy, isBought) != isBought;
    }
    if (hasChanged) FillPage();  // which selects the first pack that is left
  };
  Asks(Commands::GetDailyPurchase, PackType::Treasure, onReply);
}

void TreasurePackageUIView::FillPage() {
  page->node->SetActive(true);
  page->SetPriceTabs(packs);
}

void TreasurePackageUIView::OnPackReported(const Ptr<LimitGiftPack>& pack) {
  page->TimeText->SetText(LimitText(LimitPeriod::Day, pack->IsBuy ? 0 : 1));
  page->BuyButton->node->SetActive(!pack->IsBuy);
  page->Purchased->SetActive(pack->IsBuy);
  if (!pack->IsBuy) BuyPackData = pack;
}

void TreasurePackageUIView::Buy() {
  if (!BuyPackData) return Log::Debug("No package selected");
  // The ordered pack is held in sent, since another tab may have replaced BuyPackData by the time
  // of the reply.
  BuyPack(Lookup<RechargeConfig>(BuyPackData->Id), WhileOpen([this, sent = BuyPackData] {
            sent->IsBuy = true;
            page->SetPriceTabs(packs);
            if (std::ranges::all_of(packs, [](auto& pack) { return pack->IsBuy; })) Close();
          }));
}
