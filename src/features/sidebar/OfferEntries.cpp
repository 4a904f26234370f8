/*
 * Decides for the shop's entries in the running-events list whether they are shown and how long
 * they count down. An entry judges itself when its row is set, and again by polling, on an event
 * or when its countdown ends. The answers come from the player's record, except for the packages
 * after the first packs, for which the server is asked. The store entry adds nothing to its base.
 */
#include "features/sidebar/OfferEntries.h"

#include <algorithm>
#include <vector>

#include "data/DataManager.h"
#include "data/Expiry.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Shop.h"
#include "net/commands/Shop.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Shop.h"

COMPONENT_SOURCE(DoingStoreItem)
COMPONENT_SOURCE(DoingFirstpackItem)
COMPONENT_SOURCE(DoingFirstRechargePackItem)
COMPONENT_SOURCE(DoingLimitpackItem)
COMPONENT_SOURCE(DoingLimitpackItem2)

using namespace GameEventDef;

namespace {

constexpr size_t kFirstPacks = 3;

// The server lists only the packages that have been bought at least once.
bool CanBuyFirstChargePackage(const List<Ptr<ComGiftLimitData>>& bought) {
  if (bought.IsNone()) return false;
  auto packages =
      std::ranges::count_if(ConfigManager::Instance().GetList<RechargeConfig>(),
                            [](auto& row) { return row->RechargeType == PackType::Patron; });
  // A bought list shorter than the table means that some package was never bought. With 4 Patron
  // rows, 3 listed packages are enough; with 4 listed, one must still have Num below BuyNum, such
  // as 1 of 2.
  return std::ssize(bought) < packages || std::ranges::any_of(
                                              bought,
                                              [](auto& each) {
                                                auto& row = Lookup<RechargeConfig>(each->Id);
                                                return row && each->Num < row->BuyNum;
                                              });
}

}  // namespace

void DoingFirstpackItem::OnCreate() {
  DoingItemBase::OnCreate();
  Poll([this] {
    bool isShown = IsShow();
    SetIsFollowHide(isShown);
    return isShown;
  });
}

void DoingFirstpackItem::UpdateView(const Ptr<DoingListConfig>& data) {
  DoingItemBase::UpdateView(data);
  SetIsFollowHide(IsShow());
}

bool DoingFirstpackItem::IsShow() {
  // An id without a row in the table offers nothing, so the bought packs decide then. A pack with
  // Receive set but not ReceiveDay3 still keeps the entry.
  if (Player().FirstPackId > 0 && Lookup<RechargeConfig>(Player().FirstPackId)) return true;
  return std::ranges::any_of(Player().FirstPack, [](auto& each) {
    auto& pack = *each.second;
    return pack.BuyTime > 0 && !(pack.Receive && pack.ReceiveDay3);
  });
}

void DoingFirstRechargePackItem::OnCreate() {
  DoingItemBase::OnCreate();
  AddGlobalEvent(EVENT_FIRST_RECHARGE, [this] { CheckShow(); });
}

void DoingFirstRechargePackItem::UpdateView(const Ptr<DoingListConfig>& data) {
  DoingItemBase::UpdateView(data);
  CheckShow();
}

void DoingFirstRechargePackItem::CheckShow() {
  // Hidden first, so that the entry doesn't show an old answer while the server's reply is
  // awaited.
  SetIsFollowHide(false);
  if (Player().FirstPack.size() < kFirstPacks) return;
  Commands::GetComGiftReq(WhileOpen([this](const List<Ptr<ComGiftLimitData>>& bought) {
    SetIsFollowHide(CanBuyFirstChargePackage(bought));
  }));
}

void DoingLimitpackItem::OnCreate() {
  DoingItemBase::OnCreate();
  for (auto event : {EVENT_PLAYERDATA_INIT, EVENT_GIFTPACKS_CHANGE, EVENT_GIFTPACKS_DATA_CHANGE})
    AddGlobalEvent(event, [this] { CheckGift(); });
}

void DoingLimitpackItem::UpdateView(const Ptr<DoingListConfig>& data) {
  DoingItemBase::UpdateView(data);
  CheckGift();
}

void DoingLimitpackItem::CheckGift() {
  std::vector<int64_t> secondsLeft;
  for (auto& pack : Player().GiftPacks)
    if (!pack->IsBuy && pack->GetNewTime() > 0) secondsLeft.push_back(pack->GetNewTime());
  SetIsFollowHide(!secondsLeft.empty());
  if (!secondsLeft.empty()) {
    // The nearest end counts: with 300 and 7200 seconds left, the countdown starts at 300.
    SetTimeConut(std::ranges::min(secondsLeft));
  } else if (TimeConut() != 0) {
    SetTimeConut(0);
  }
}

bool DoingLimitpackItem::OnTimeUp() {
  // The ended packs go first, so that CheckGift picks the next end or hides the entry.
  Expiry::RemoveEndingGiftPacks();
  CheckGift();
  return false;
}

void DoingLimitpackItem2::OnCreate() {
  DoingItemBase::OnCreate();
  for (auto event :
       {EVENT_PLAYERDATA_INIT, EVENT_UPGRADE_LIMIT_GIFTPACKS_UPDATE, EVENT_GIFTPACKS_DATA_CHANGE})
    AddGlobalEvent(event, [this] { CheckGift(); });
}

void DoingLimitpackItem2::UpdateView(const Ptr<DoingListConfig>& data) {
  DoingItemBase::UpdateView(data);
  CheckGift();
}

void DoingLimitpackItem2::CheckGift() {
  Expiry::RemoveEndedUpgradePacks();
  std::vector<int64_t> ends;  // also of the packs that are sold out
  bool canBuy = false;
  for (auto& [id, pack] : Player().UpgradeLimitGiftPacks) {
    // The end of a sold-out pack counts too. If it ends in 60 seconds and a pack that can be
    // bought in 600, the countdown runs 60, then CheckGift drops the first and starts again with
    // what is left of the second.
    ends.push_back(pack->EndTime);
    canBuy |= pack->BuyLimitTimes > 0;
  }
  SetIsFollowHide(canBuy);
  if (canBuy) {
    SetTimeConut(std::ranges::min(ends) - Time::UnixSeconds());
  } else if (ends.empty() && TimeConut() != 0) {
    SetTimeConut(0);
  }
}

bool DoingLimitpackItem2::OnTimeUp() {
  CheckGift();
  return false;
}
