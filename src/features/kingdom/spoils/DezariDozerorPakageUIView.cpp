#include "features/kingdom/spoils/DezariDozerorPakageUIView.h"

#include <algorithm>

#include "data/TileUtil.h"
#include "features/ads/AdsController.h"
#include "features/kingdom/hub/WarDots.h"
#include "features/shop/Spending.h"
#include "foundation/config/Shop.h"
#include "net/RequestManager.h"
#include "net/commands/Shop.h"
#include "records/Lookup.h"
#include "records/Shop.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DKPackageItem)
SCREEN_SOURCE(DezariDozerorPakageUI)

namespace {

// Waits for the connection, which may have dropped while the video played.
Routine TakeWatchedPack(std::function<void()> take) {
  co_await Until([] { return RequestManager::Instance().IsReconnected(); });
  Acting acting(Acting::Now().HoldingButton(Acting::Now().control));
  take();
}

}  // namespace

void DKPackageItem::ShowButton(const DailyRechargeItemData& pack, int64_t place) {
  Node* buttons[] = {FreeBtn, AdsBtn, GemBtn, BuyBtn->node};
  for (Node* button : buttons)
    button->SetActive(!IsSoldOut(pack) && button == buttons[std::min<int64_t>(place, 3)]);
  gemPrice->Show(*Lookup<RechargeConfig>(pack.Id));
}

void DezariDozerorPakageUIView::OnStart() {
  timeRemain->format = TileUtil::ConvertSecondsToTimeRemaining;
  packs.OnFill([this](DKPackageItem& card, const Ptr<DailyRechargeItemData>& pack) {
    card.ShowButton(*pack, PlaceOf(*pack));
  });
  for (const char* button : {"FreeBtn", "GemBtn", "BuyBtn"})
    packs.OnTap(button, [this](auto& pack) { Buy(pack->Id); });
  packs.OnTap("AdsBtn", [this](auto& pack) { WatchVideo(pack->Id); });
  Asks(Commands::GetDailyPurchase, PackType::GuildWar, [this](const Ptr<DailyRechargeData>& reply) {
    auto offer = reply ? *reply : DailyRechargeData();
    timeRemain->node->SetActive(offer.Countdown > 0);
    timeRemain->RunFor(offer.Countdown, Pages::Outdate);
    auto shown = offered = SortedPacks(offer.List);
    if (!AdsController::Instance().HasVideos())
      std::erase_if(shown,
                    [this](auto& pack) { return PlaceOf(*pack) == DKPackageItem::kVideoPlace; });
    packs.Show(shown);
  });
}

int64_t DezariDozerorPakageUIView::PlaceOf(const DailyRechargeItemData& pack) const {
  return std::ranges::count_if(offered, [&](auto& other) { return other->Id < pack.Id; });
}

void DezariDozerorPakageUIView::Buy(int32_t packId) {
  auto countPurchase = WhileOpen([this, packId] { CountPurchase(packs, packId); });
  BuyPack(Lookup<RechargeConfig>(packId),
          GuildWar::RecountingDot(RedPointConst::DragonKingdom_Pack, countPurchase));
}

void DezariDozerorPakageUIView::WatchVideo(int32_t packId) {
  auto& ads = AdsController::Instance();
  if (!ads.IsRewardVideoAdsReady()) return Toast::Show("Common/ads_not_available");
  ads.ShowVideoReward(
      WhileOpen([this, packId] { Start(TakeWatchedPack([this, packId] { Buy(packId); })); }));
}
