/*
 * Keeps an end day for each weekly card and a count of each day's claims, and turns both into the
 * record that the client reads. Arrival, unlocking, a new day, a sale and a claim all lead to
 * RefreshWeeklyCards, which works that record out again from the stored values. The three claim
 * commands decide from the same record and share PayWeeklyReward, so it must have been refreshed
 * before they run.
 */
#include <algorithm>

#include "foundation/config/Ids.h"
#include "foundation/config/Shop.h"
#include "records/Passes.h"
#include "records/Player.h"
#include "records/Privileges.h"
#include "records/Shop.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Unlocks.h"

// The two weekly cards, and the gift that everybody may take each day.
namespace Sandbox {
namespace {

constexpr int32_t kDaysOfWeeklyCard = 7, kFreeGift = 0, kOnceADay = 1;

struct WeeklyCardEnds {
  Map<int32_t, int64_t> Days;       // by card: the first day without it
  Map<int32_t, int64_t> LaterDays;  // see CorrectTerm
  FIELDS(Days, LaterDays)
};
// Every read passes through CorrectTerm first. The result refers to the player's own record, so an
// assignment through it is already the store.
int64_t& EndDayOf(Player& player, int32_t card) {
  constexpr int64_t kMostDays = 365;  // nobody buys more weeks
  auto& ends = player.Own<WeeklyCardEnds>("WeeklyCards");
  CorrectTerm(ends.Days[card], ends.LaterDays[card], kDaysOfWeeklyCard, kMostDays);
  return ends.Days[card];
}

WeeklyCardData& WeeklyCardsOf(Player& player) {
  if (!player.data.WeeklyCardData) player.data.WeeklyCardData = New<WeeklyCardData>();
  return *player.data.WeeklyCardData;
}

// By card, or kFreeGift. The client's flags alone would be lost with a wrong date.
PurchaseCounts& WeeklyClaimsOf(Player& player) {
  return player.Own<PurchaseCounts>("WeeklyCardClaims");
}

// The client takes any end above 0 for a card that is held.
void RefreshWeeklyCards(Player& player) {
  auto endTimeOf = [&](int32_t card) -> int64_t {
    int64_t day = EndDayOf(player, card);
    // A card ending on day 107 is still held on day 106; on day 107 this gives 0.
    return day > Today().number ? TimeOnDay(day, 0, 0) : 0;
  };
  auto& cards = WeeklyCardsOf(player);
  cards.DragonCardEndTime = endTimeOf(Cards::kDragonWeekly);
  cards.GenieCardEndTime = endTimeOf(Cards::kGenieWeekly);
  auto isClaimed = [&](int32_t card) { return WeeklyClaimsOf(player).Get(card, kOnceADay) > 0; };
  // The refresh can only raise these flags. They fall when reopenWeeklyClaims replaces the whole
  // record.
  cards.DailyFreeReward |= isClaimed(kFreeGift);
  cards.DragonCardDailyReward |= isClaimed(Cards::kDragonWeekly);
  cards.GenieCardDailyReward |= isClaimed(Cards::kGenieWeekly);
}
void PushWeeklyCards(Player& player) {
  RefreshWeeklyCards(player);
  player.Push("WeeklyCardUpdate", WeeklyCardsOf(player));
}

Arrival giveWeeklyCards(RefreshWeeklyCards);
Unlocked announceWeeklyCards(Feature::WeeklyCards, PushWeeklyCards);

NewDay reopenWeeklyClaims([](Player& player) {
  // This also wipes the end times of cards that are still held, so the push must follow: its
  // refresh restores them from the stored days.
  WeeklyCardsOf(player) = {};
  PushWeeklyCards(player);
});

void ExtendWeeklyCard(const PackPurchase& sale) {
  int64_t& endDay = EndDayOf(sale.player, sale.row.Id);
  // A running card is prolonged and a lapsed one starts today. On day 100, an end of 103 becomes
  // 110 and an end of 90 becomes 107.
  endDay = std::max(endDay, Today().number) + kDaysOfWeeklyCard;
  PushWeeklyCards(sale.player);
}
PackStep weeklyCards({PackType::WeeklyCard}, {.apply = ExtendWeeklyCard});

bool PayWeeklyReward(Player& player, int32_t card, bool isHeld, bool isClaimed,
                     const List<std::string>& reward) {
  if (!isHeld) throw Refusal("You don't hold this card");
  if (isClaimed) throw Refusal("Come back tomorrow");
  // The claim must be counted before the push, whose refresh turns the count into the flag that
  // refuses a second claim.
  WeeklyClaimsOf(player).Add(card, kOnceADay, 1);
  GrantAndShow(player, ItemsOf(reward));
  PushWeeklyCards(player);
  return true;
}

Command claimWeeklyGift("GetWeeklyCardDailyFreeReward", [](Player& player) {
  return PayWeeklyReward(player, kFreeGift, true, WeeklyCardsOf(player).DailyFreeReward,
                         DailyGiftOf(GlobalSetting::WeeklyCardGift));
});

Command claimDragonCard("GetDragonCardDailyReward", [](Player& player) {
  auto& cards = WeeklyCardsOf(player);
  // An end time of 0 means that the card isn't held, as RefreshWeeklyCards writes it.
  return PayWeeklyReward(player, Cards::kDragonWeekly, cards.DragonCardEndTime > 0,
                         cards.DragonCardDailyReward, Cards::DailyRewardOf(Cards::kDragonWeekly));
});

Command claimGenieCard("GetGenieCardDailyReward", [](Player& player) {
  auto& cards = WeeklyCardsOf(player);
  return PayWeeklyReward(player, Cards::kGenieWeekly, cards.GenieCardEndTime > 0,
                         cards.GenieCardDailyReward, Cards::DailyRewardOf(Cards::kGenieWeekly));
});

}  // namespace
}  // namespace Sandbox
