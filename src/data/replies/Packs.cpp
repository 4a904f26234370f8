#include "data/Editing.h"
#include "data/StateChanges.h"
#include "data/replies/Agreements.h"
#include "net/commands/Shop.h"
#include "records/Offers.h"
#include "records/Player.h"
#include "records/Shop.h"

namespace Commands {
namespace {

void StoreFirstPack(const List<Ptr<AssertUpdate>>&, int32_t id, int32_t) {
  if (auto& player = EditState().ServerData) Offers::HandleBuy(*player, id);
}
const OnSuccess buyFirstChargePack(BuyFirstChargePack, StoreFirstPack);

void StoreFirstPackClaim(int32_t id, int32_t day) {
  if (auto& player = EditState().ServerData) Offers::HandleRevice(*player, id, day);
}
const OnSuccess receiveFirstChargePack(ReceiveFirstChargePack, StoreFirstPackClaim);

void StoreLimitedPack(const List<Ptr<AssertUpdate>>&, int32_t id, int32_t) {
  if (auto& player = EditState().ServerData) Offers::HandleLimitedBuy(*player, id);
  AnnounceChange(&LimitGiftPack::IsBuy);
}
const OnSuccess buyLimitGiftPack(BuyLimitGiftPack, StoreLimitedPack);

void StoreFreeDailyGift() {
  auto& player = EditState().ServerData;
  if (player && player->DailyRechargePack) player->DailyRechargePack->DailyFreeReward = true;
}
const OnSuccess getDailyRechargeFreeReward(GetDailyRechargeFreeReward,
                                           IfAgreed(StoreFreeDailyGift));

}  // namespace
}  // namespace Commands
