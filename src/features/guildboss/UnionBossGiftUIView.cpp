#include "features/guildboss/UnionBossGiftUIView.h"

#include "features/ads/AdManager.h"
#include "features/shop/Spending.h"
#include "foundation/config/Guild.h"
#include "foundation/config/Shop.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Shop.h"

SCREEN_SOURCE(UnionBossGiftUI)

void UnionBossGiftUIView::OnStart() {
  content->OnBuy = [this](RechargePackageItem& card) { Buy(card); };
  Asks(
      Commands::GetDailyPurchase, PackType::GuildBoss,
      [this](const Ptr<DailyRechargeData>& packs) { content->Show(packs ? packs->List : kEmpty); });
  AdManager::Instance().RegisterAdCallback({}, WhileOpen([this] { OnAdFinishCallback(); }));
}

void UnionBossGiftUIView::Dispose() { AdManager::Instance().UnRegisterAdCallback(); }

void UnionBossGiftUIView::Buy(const RechargePackageItem& card) {
  if (card.SelectedIds == RechargePackageItem::kFree) {
    freeAdConfig = card.config;
    return AdManager::Instance().ShowAd();
  }
  BuyPack(card.config, WhileOpen([this, id = card.config->Id] { content->CountPurchase(id); }));
}

void UnionBossGiftUIView::OnAdFinishCallback() {
  if (!freeAdConfig) return;
  auto countClaim = WhileOpen([this, id = freeAdConfig->Id] { content->CountPurchase(id); });
  BuyPack(freeAdConfig, [countClaim]() mutable {
    countClaim();
    RedPointSystem::Instance().SetRedPointNum(RedPointConst::Union_Boss_Gift, 0);
  });
}
