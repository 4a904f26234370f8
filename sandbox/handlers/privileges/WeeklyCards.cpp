#include <algorithm>

#include "foundation/config/Ids.h"
#include "foundation/config/Shop.h"
#include "records/Passes.h"
#include "records/Player.h"
#include "records/Privileges.h"
#include "records/Shop.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Unlocks.h"

// The two weekly cards, and the gift that everybody may take each day.
namespace Sandbox {
namespace {

constexpr int32_t kDaysOfWeeklyCard = 7;

struct WeeklyCardEnds {
  Map<int32_t, int64_t> Days;  // by card: the first day without it
  FIELDS(Days)
};
int64_t& EndDayOf(Player& player, int32_t card) {
  int64_t& day = player.Own<WeeklyCardEnds>("WeeklyCards").Days[card];
  // Nobody buys a year of weeks: the clock was ahead at the purchase.
  if (day > Today().number + 365) day = Today().number + kDaysOfWeeklyCard;
  return day;
}

WeeklyCardData& WeeklyCardsOf(Player& player) {
  if (!player.data.WeeklyCardData) player.data.WeeklyCardData = New<WeeklyCardData>();
  return *player.data.WeeklyCardData;
}

// The client takes any end above 0 for a card that is held.
void PushWeeklyCards(Player& player) {
  auto endTimeOf = [&](int32_t card) -> int64_t {
    int64_t day = EndDayOf(player, card);
    return day > Today().number ? TimeOnDay(day, 0, 0) : 0;
  };
  auto& cards = WeeklyCardsOf(player);
  cards.DragonCardEndTime = endTimeOf(Cards::kDragonWeekly);
  cards.GenieCardEndTime = endTimeOf(Cards::kGenieWeekly);
  player.Push("WeeklyCardUpdate", cards);
}

Arrival giveWeeklyCards([](Player& player) { WeeklyCardsOf(player); });
Unlocked announceWeeklyCards(Feature::WeeklyCards, PushWeeklyCards);

NewDay reopenWeeklyClaims([](Player& player) {
  WeeklyCardsOf(player) = {};
  PushWeeklyCards(player);
});

void ExtendWeeklyCard(const PackPurchase& sale) {
  int64_t& endDay = EndDayOf(sale.player, sale.row.Id);
  endDay = std::max(endDay, Today().number) + kDaysOfWeeklyCard;
  PushWeeklyCards(sale.player);
}
PackStep weeklyCards({PackType::WeeklyCard}, {.apply = ExtendWeeklyCard});

bool PayWeeklyReward(Player& player, bool isHeld, bool& isClaimed,
                     const List<std::string>& reward) {
  if (!isHeld) throw Refusal("You don't hold this card");
  if (std::exchange(isClaimed, true)) throw Refusal("Come back tomorrow");
  GrantAndShow(player, ItemsOf(reward));
  PushWeeklyCards(player);
  return true;
}

Command claimWeeklyGift("GetWeeklyCardDailyFreeReward", [](Player& player) {
  return PayWeeklyReward(player, true, WeeklyCardsOf(player).DailyFreeReward,
                         DailyGiftOf(GlobalSetting::WeeklyCardGift));
});

Command claimDragonCard("GetDragonCardDailyReward", [](Player& player) {
  auto& cards = WeeklyCardsOf(player);
  return PayWeeklyReward(player, cards.DragonCardEndTime > 0, cards.DragonCardDailyReward,
                         Cards::DailyRewardOf(Cards::kDragonWeekly));
});

Command claimGenieCard("GetGenieCardDailyReward", [](Player& player) {
  auto& cards = WeeklyCardsOf(player);
  return PayWeeklyReward(player, cards.GenieCardEndTime > 0, cards.GenieCardDailyReward,
                         Cards::DailyRewardOf(Cards::kGenieWeekly));
});

}  // namespace
}  // namespace Sandbox
