#include "features/guildboss/UnionBossGiftUIView.h"

#include "features/ads/AdManager.h"
#include "features/shop/Spending.h"
#include "foundation/config/Guild.h"
#include "foundation/config/Shop.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Lookup.h"
#include "records/Shop.h"

SCREEN_SOURCE(UnionBossGiftUI)

void UnionBossGiftUIView::OnStart() {
  packs.OnTap("BuyBtn", [this](auto& pack) { Buy(Lookup<RechargeConfig>(pack->Id)); });
  Asks(Commands::GetDailyPurchase, PackType::GuildBoss,
       [this](const Ptr<DailyRechargeData>& today) {
         packs.Show(SortedPacks(today ? today->List : kEmpty));
       });
  AdManager::Instance().RegisterAdCallback({}, WhileOpen([this] { OnAdFinishCallback(); }));
}

void UnionBossGiftUIView::Dispose() { AdManager::Instance().UnRegisterAdCallback(); }

void UnionBossGiftUIView::Buy(const Ptr<RechargeConfig>& pack) {
  if (pack->NowPrice == 0) {
    freeAdConfig = pack;
    return AdManager::Instance().ShowAd();
  }
  BuyPack(pack, WhileOpen([this, id = pack->Id] { CountPurchase(packs, id); }));
}

void UnionBossGiftUIView::OnAdFinishCallback() {
  if (!freeAdConfig) return;
  auto countClaim = WhileOpen([this, id = freeAdConfig->Id] { CountPurchase(packs, id); });
  BuyPack(freeAdConfig, [countClaim]() mutable {
    countClaim();
    RedPointSystem::Instance().SetRedPointNum(RedPointConst::Union_Boss_Gift, 0);
  });
}
