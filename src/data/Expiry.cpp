#include "data/Expiry.h"

#include <vector>

#include "data/DataManager.h"
#include "foundation/config/Shop.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "records/Offers.h"
#include "records/Player.h"
#include "records/Shop.h"

void Expiry::RemoveEndingGiftPacks() {
  constexpr int64_t kLastSeconds = 3;
  auto& packs = Player().GiftPacks;
  if (packs.empty()) return;
  std::erase_if(packs.Edit(),
                [](const Ptr<LimitGiftPack>& pack) { return pack->GetNewTime() <= kLastSeconds; });
}

void Expiry::RemoveEndedUpgradePacks() {
  auto& packs = Player().UpgradeLimitGiftPacks;
  std::vector<int32_t> ended;
  for (auto& [id, pack] : packs) {
    auto& row = Lookup<RechargeConfig>(pack->RechargeId);
    if (pack->EndTime <= Time::UnixSeconds() || !row || row->BuyNum == 0) ended.push_back(id);
  }
  for (int32_t id : ended) packs.erase(id);
}

void Expiry::RemoveSpentUpgradePacks() { Offers::RemoveSpentUpgradePacks(Player()); }

void Expiry::EndPillarsClimb() {
  if (auto& climb = Player().CycleActivityData) climb->RemainTime = 0;
}
