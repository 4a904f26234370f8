#include "features/kingdom/spoils/DezariDozerorPakageUIView.h"

#include <algorithm>

#include "data/TileUtil.h"
#include "engine/ui/Views.h"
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
  Acting acting(Acting::Now().AsTapOn(Acting::Now().control));
  take();
}

}  // namespace

void DKPackageItem::SetData(const Ptr<DailyRechargeItemData>& data, int32_t index) {
  RechargePackageItem::SetData(data);
  Button* buttons[] = {FreeBtn, AdsBtn, GemBtn, BuyBtn};
  for (Button* button : buttons)
    button->node->SetActive(!IsSoldOut() && button == buttons[std::min(index, 3)]);
  gemPrice->Show(*config);
}

void DezariDozerorPakageUIView::OnStart() {
  timeRemain->format = TileUtil::ConvertSecondsToTimeRemaining;
  Asks(Commands::GetDailyPurchase, PackType::GuildWar, [this](const Ptr<DailyRechargeData>& reply) {
    auto offer = reply ? *reply : DailyRechargeData();
    timeRemain->RunFor(offer.Countdown, Pages::Outdate);
    initNormalData(offer.List);
  });
}

void DezariDozerorPakageUIView::initNormalData(const List<Ptr<DailyRechargeItemData>>& entries) {
  std::vector<Ptr<DailyRechargeItemData>> sorted(entries.begin(), entries.end());
  std::ranges::stable_sort(sorted, {}, [](auto& entry) { return entry->Id; });
  if (!itemHolder->Children().empty() && AreCardsTrue(packs, sorted)) return;

  packs = sorted;
  itemHolder->DestroyChildren();
  for (size_t i = 0; i < sorted.size(); ++i)
    if (Lookup<RechargeConfig>(sorted[i]->Id)) AddCard(sorted[i], int32_t(i));
  emptyState->SetActive(itemHolder->Children().empty());
  RearrangeList();
}

void DezariDozerorPakageUIView::AddCard(const Ptr<DailyRechargeItemData>& entry, int32_t index) {
  Node* made = Views::Make("DKPackageItem", itemHolder);
  made->SetName("Pack" + std::to_string(entry->Id));
  auto* card = made->Get<DKPackageItem>();
  card->SetData(entry, index);
  auto countPurchase = card->WhileOpen([this, card, entry, index] {
    ++entry->Num;
    card->SetData(entry, index);
    RearrangeList();
  });
  auto buy = [config = card->config, countPurchase] {
    BuyPack(config, GuildWar::RecountingDot(RedPointConst::DragonKingdom_Pack, countPurchase));
  };
  for (Button* button : {card->FreeBtn.Get(), card->GemBtn.Get(), card->BuyBtn.Get()})
    button->OnClick(buy);
  card->AdsBtn->OnClick([this, buy] { WatchVideo(buy); });
}

void DezariDozerorPakageUIView::WatchVideo(std::function<void()> onReward) {
  auto& ads = AdsController::Instance();
  if (!ads.IsRewardVideoAdsReady()) return Toast::Show("Common/ads_not_available");
  ads.ShowVideoReward(WhileOpen([this, onReward] { Start(TakeWatchedPack(onReward)); }));
}

void DezariDozerorPakageUIView::RearrangeList() {
  for (Node* card : std::vector(itemHolder->Children()))
    if (card->Get<DKPackageItem>()->IsSoldOut()) card->SetLast();
}
