/*
 * Sells packs for star diamonds and counts what was bought. SellPack looks up the rules that a
 * PackStep registered for the row's type, then goes through limit, check, payment, count, goods
 * and `apply` in this order. The counts lie in one record per player, keyed by row id, and the
 * functions that reset, take and restore them work on that same record.
 */
#include "sandbox/world/Purchases.h"

#include <map>
#include <stdexcept>

#include "foundation/config/Props.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Tables.h"

namespace Sandbox {
namespace {

constexpr int32_t kLasting = 0, kDaily = 1, kWeekly = 2, kMonthly = 3, kAlsoMonthly = 4;

int64_t PeriodOfLimit(int32_t limitType) {
  switch (limitType) {
    case kDaily: return Today().number;
    case kWeekly: return ThisWeek().number;
    case kMonthly:
    case kAlsoMonthly: return ThisMonth().number;
    // Period 0 never passes, and a new Count begins in it.
    default: return 0;
  }
}

int32_t LimitTypeOf(const RechargeConfig& row) {
  return row.ResetType == kDaily ? kDaily : kLasting;
}

PurchaseCounts& PackCountsOf(Player& player) { return player.Own<PurchaseCounts>("Packs"); }

// Made at first use: steps register before main, in no particular order.
std::map<PackType, PackStep::Rules>& PackRules() {
  static std::map<PackType, PackStep::Rules> rules;
  return rules;
}

std::vector<StarDiamondsSpent::Run>& SpendingListeners() {
  static std::vector<StarDiamondsSpent::Run> listeners;
  return listeners;
}

}  // namespace

int64_t PurchaseCounts::Count::TimesIn(int64_t period) const {
  if (period == Period) return Times;
  return period == EarlierPeriod ? EarlierTimes : 0;
}

int64_t PurchaseCounts::Get(int32_t rowId, int32_t limitType) const {
  return Rows.Get(rowId).TimesIn(PeriodOfLimit(limitType));
}

void PurchaseCounts::Add(int32_t rowId, int32_t limitType, int64_t times) {
  Count& count = Rows[rowId];
  int64_t period = PeriodOfLimit(limitType);
  // Swaps the periods when the date returns to the earlier one. Say 2 were bought on day 100 and 1
  // on a wrong day 105: the record holds 1 for 105 and 2 for 100. Back on day 100, the 2 become
  // current again and the next purchase makes 3.
  if (period != count.Period) count = {period, count.TimesIn(period), count.Period, count.Times};
  count.Times += times;
}

void PayStarDiamonds(Player& player, int64_t price) {
  // A free pack pushes no total and runs no listeners.
  if (price == 0) return;
  Pay(player, {{Props::StarDiamonds, price}});
  player.data.TotalRechargeAmount += float(price);
  player.Push("TotalRechargeChange", player.data.TotalRechargeAmount);
  for (auto& run : SpendingListeners()) run(player, price);
}

StarDiamondsSpent::StarDiamondsSpent(Run run) { SpendingListeners().push_back(std::move(run)); }

// A second step for a type throws instead of being silently ignored. For a global step, that ends
// the program at its start.
PackStep::PackStep(std::initializer_list<PackType> types, const Rules& rules) {
  for (PackType type : types)
    if (!PackRules().emplace(type, rules).second)
      throw std::logic_error("two steps for the packs of type " + std::to_string(int32_t(type)));
}

void SellPack(Player& player, const RechargeConfig& row, const List<int32_t>& choices) {
  if (row.BuyNum > 0 && TimesBought(player, row) >= row.BuyNum)
    RefuseRepetition(player, "Sold out");
  // This creates an empty entry for a type without a step, so a step registered after such a sale
  // would count as a second one.
  const PackStep::Rules& rules = PackRules()[row.RechargeType];
  PackPurchase purchase{player, row, choices, ItemsOf(row.DropItem)};
  if (rules.check) rules.check(purchase);

  PayStarDiamonds(player, row.NowPrice);
  // Counted before `apply` runs, so TimesBought already includes this purchase there.
  PackCountsOf(player).Add(row.Id, LimitTypeOf(row), 1);
  if (!purchase.goods.empty()) GrantAndShow(player, purchase.goods);
  if (rules.apply) rules.apply(purchase);
}

int32_t TimesBought(Player& player, const RechargeConfig& row) {
  return int32_t(PackCountsOf(player).Get(row.Id, LimitTypeOf(row)));
}

void ResetPacks(Player& player, PackType type) {
  // Clears the earlier period too, so a change of date can't bring old counts back.
  for (auto& row : PacksOfType(type)) PackCountsOf(player).Rows[row->Id] = {};
}

// Name each type once: a second pass would find zeros and put them over the counts already taken.
PackCounts TakePackCounts(Player& player, const std::vector<PackType>& types) {
  PackCounts taken;
  for (PackType type : types)
    for (auto& row : PacksOfType(type))
      if (auto* count = PackCountsOf(player).Rows.Find(row->Id))
        taken[row->Id] = std::exchange(*count, {});
  return taken;
}

void RestorePackCounts(Player& player, const PackCounts& counts) {
  // Replaces the current counts instead of adding to them, so purchases of these rows made in the
  // meantime are no longer counted.
  for (auto& [rowId, count] : counts) PackCountsOf(player).Rows[rowId] = count;
}

std::vector<Ptr<RechargeConfig>> PacksOfType(PackType type) {
  return RowsWith(&RechargeConfig::RechargeType, type);
}

List<int32_t> BoughtPacks(Player& player, PackType type) {
  List<int32_t> bought = kEmpty;
  for (auto& row : PacksOfType(type))
    if (TimesBought(player, *row) > 0) bought.push_back(row->Id);
  return bought;
}

}  // namespace Sandbox
