#include "net/commands/Shop.h"

#include "data/Editing.h"
#include "data/StateChanges.h"
#include "data/replies/Counts.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Shop.h"
#include "net/commands/AllianceWar.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/CountLeft.h"
#include "records/Lookup.h"
#include "records/Offers.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/growth/DragonValley.h"
#include "records/growth/TalentTheater.h"
#include "records/guild/Guild.h"

namespace Commands {
namespace {

using namespace GameEventDef;

void CountPurchase(const auto& event, int32_t rechargeId) {
  if (!event) return;
  for (auto& pack : event->PackList)
    if (pack->Id == rechargeId) ++pack->Num;
}

using UpgradePacks = Map<int32_t, Ptr<UpgradeLimitGiftPack>>;

UpgradePacks UpgradePacksOnOffer() {
  auto& player = EditState().ServerData;
  return player ? player->UpgradeLimitGiftPacks : nullptr;
}

// Items and star diamonds aren't changed here: the server pushes their counts.
void HanldeRechargeSuccess(const UpgradePacks& sent, const List<int32_t>&, int32_t rechargeId,
                           const List<int32_t>&) {
  auto& player = EditState().ServerData;
  auto& row = Lookup<RechargeConfig>(rechargeId);
  if (!player || !row) return;
  bool isCounted = IsCounted(sent.Get(rechargeId), player->UpgradeLimitGiftPacks.Get(rechargeId),
                             &UpgradeLimitGiftPack::BuyLimitTimes, -1);
  if (!isCounted && Offers::CountPurchase(*player, rechargeId))
    AnnounceChanges({&LimitGiftPack::IsBuy, &UpgradeLimitGiftPack::BuyLimitTimes});
  switch (row->RechargeType) {
    case PackType::FirstValley:
    case PackType::SecondValley:
      CountPurchase(player->dragonExploringData, rechargeId);
      Events.Raise(EVENT_DRAGONEXPLORING_PACK_BUY);
      AnnounceChange(&GamePlayerData::dragonExploringData);
      break;
    case PackType::Theater:
      CountPurchase(player->talentTheaterData, rechargeId);
      Events.Raise(EVENT_TALENT_THEATER_GIFT_BUY);
      AnnounceChange(&GamePlayerData::talentTheaterData);
      break;
    case PackType::WeeklyCard: AnnounceChange(&GamePlayerData::WeeklyCardData); break;
    case PackType::TreasureBowl:
      if (auto& boxes = EditState().specialboxData) boxes->TreasureBowl = true;
      break;
    default: break;
  }
}
const OnSuccess dragonCrystalPay(DragonCrystalPay, UpgradePacksOnOffer, HanldeRechargeSuccess);

void StoreSupplyTrack(const Ptr<WarOrderData>& track, int32_t fundType) {
  if (auto& player = EditState().ServerData) player->SupplyData[fundType] = track;
  AnnounceChange(&GamePlayerData::SupplyData);
}
const OnSuccess getWarFundData(GetWarFundData, StoreSupplyTrack);

const OnSuccess receiveWarFundReward(ReceiveWarFundReward,
                                     [](int32_t) { Events.Raise(EVENT_SUPPLY_PROPS_REVICE); });

// In all other shops `LimitCount` is what is left. This one tells the whole limit.
void SubtractPurchases(const List<Ptr<UnionDailyShop>>& shelf) {
  for (auto& goods : shelf)
    if (goods->IsLimited()) goods->LimitCount = CountLeft(goods->LimitCount, goods->PurchasedCount);
}
const OnSuccess getBattleCurrencyShopData(GetBattleCurrencyShopData, SubtractPurchases);

}  // namespace
}  // namespace Commands
