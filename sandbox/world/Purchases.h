#pragma once

#include <functional>
#include <initializer_list>

#include "foundation/config/Shop.h"
#include "sandbox/world/Items.h"

namespace Sandbox {

// How often the rows of one table have been bought, each within the period of its limit: 1 is a
// day, 2 a week, 3 and 4 a month, and any other `limitType` lasts.
struct PurchaseCounts {
  struct Count {
    int64_t Period = 0, Times = 0;
    int64_t EarlierPeriod = 0, EarlierTimes = 0;  // which may come back after a wrong date
    FIELDS(Period, Times, EarlierPeriod, EarlierTimes)

    int64_t TimesIn(int64_t period) const;
  };
  Map<int32_t, Count> Rows;
  FIELDS(Rows)

  int64_t Get(int32_t rowId, int32_t limitType) const;
  void Add(int32_t rowId, int32_t limitType, int64_t times);
};

// Every payment in star diamonds goes through here, because it adds to the top-up total.
void PayStarDiamonds(Player& player, int64_t price);

// Runs after each such payment.
struct StarDiamondsSpent {
  using Run = std::function<void(Player&, int64_t price)>;
  explicit StarDiamondsSpent(Run run);
};

// A "DragonCrystalPay" that is being served.
struct PackPurchase {
  Player& player;
  const RechargeConfig& row;
  const List<int32_t>& choices;  // what the player picked, for a pack that offers a choice
  Items goods;                   // what will be granted; at first the row's DropItem
};

// A feature's part in "DragonCrystalPay", for the rows of its RechargeType:
//
//   PackStep giftPacks({PackType::DailyGift}, {.apply = MarkDailyGift});
//
// Rows of a type without a step are simply sold.
struct PackStep {
  // Runs before the payment. It may refuse or change the goods, but not yet the player.
  using Check = std::function<void(PackPurchase&)>;
  // Runs after the goods have been granted.
  using Apply = std::function<void(const PackPurchase&)>;
  struct Rules {
    Check check = {};
    Apply apply = {};
  };

  PackStep(std::initializer_list<PackType> types, const Rules& rules);
};

// Checks the row's BuyNum (0 is no limit), takes its price, grants and shows its goods.
void SellPack(Player& player, const RechargeConfig& row, const List<int32_t>& choices);

// Counts today's purchases for ResetType 1, and otherwise those since the last ResetPacks.
int32_t TimesBought(Player& player, const RechargeConfig& row);
// Sells the packs of a type anew.
void ResetPacks(Player& player, PackType type);
// The same for several types. Returns what RestorePackCounts needs to take it back.
using PackCounts = Map<int32_t, PurchaseCounts::Count>;
PackCounts TakePackCounts(Player& player, const std::vector<PackType>& types);
void RestorePackCounts(Player& player, const PackCounts& counts);
std::vector<Ptr<RechargeConfig>> PacksOfType(PackType type);

// The ids of the packs of a type that have been bought.
List<int32_t> BoughtPacks(Player& player, PackType type);

// For a reply that has a record of the id and the times bought for each pack of a type.
template <class Entry>
List<Ptr<Entry>> ListPackCounts(Player& player, PackType type) {
  List<Ptr<Entry>> entries = kEmpty;
  for (auto& row : PacksOfType(type))
    entries.push_back(New<Entry>(row->Id, TimesBought(player, *row)));
  return entries;
}

}  // namespace Sandbox
