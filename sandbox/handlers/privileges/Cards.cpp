#include <array>
#include <tuple>

#include "engine/base/Time.h"
#include "foundation/config/Shop.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Privileges.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Chat.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Rewards.h"

// The monthly cards and the lifelong card. No push but the whole state carries theirs.
namespace Sandbox {
namespace {

constexpr int32_t kDaysOfMonthlyCard = 30;
// The limits of a player without cards.
constexpr int32_t kSweepsADay = 5, kMostTickets = 10, kPursuitsADay = 20, kPursuitsStored = 10;

struct CardDays {
  int64_t MonthlyEnd = 0, SecondMonthlyEnd = 0;            // the first day without the card
  int64_t LaterMonthlyEnd = 0, LaterSecondMonthlyEnd = 0;  // see CorrectTerm
  int64_t MonthlyClaim = 0, SecondMonthlyClaim = 0, LifelongClaim = 0;
  FIELDS(MonthlyEnd, SecondMonthlyEnd, LaterMonthlyEnd, LaterSecondMonthlyEnd, MonthlyClaim,
         SecondMonthlyClaim, LifelongClaim)
};
CardDays& CardDaysOf(Player& player) { return player.Own<CardDays>("Cards"); }

int64_t SecondsUntilDay(int64_t day) {
  return day > Today().number ? TimeOnDay(day, 0, 0) - Time::UnixSeconds() : 0;
}

void UpdateLimits(Player& player) {
  auto& data = player.data;
  int32_t morePursuits = Cards::HeldValueOf(data, Cards::kMorePursuits);
  data.ResDungeonMaxTimes = kSweepsADay + Cards::HeldValueOf(data, Cards::kMoreSweeps);
  data.PvPTicketMaxCount = kMostTickets + Cards::HeldValueOf(data, Cards::kMoreTickets);
  data.BossMaxDayCount = kPursuitsADay + morePursuits;
  data.BossStorageMaxCount = kPursuitsStored + morePursuits;
  player.Push("PrivilegeDataUpdate", PrivilegeData{data.ResDungeonMaxTimes, data.PvPTicketMaxCount,
                                                   data.BossMaxDayCount, data.BossStorageMaxCount});
}

void RefreshCards(Player& player) {
  auto& data = player.data;
  auto& days = CardDaysOf(player);
  for (auto [end, laterEnd] : {std::tie(days.MonthlyEnd, days.LaterMonthlyEnd),
                               std::tie(days.SecondMonthlyEnd, days.LaterSecondMonthlyEnd)})
    CorrectTerm(end, laterEnd, kDaysOfMonthlyCard, kDaysOfMonthlyCard);
  data.MonthlyCardEndTime = SecondsUntilDay(days.MonthlyEnd);
  data.MonthlyXinCardEndTime = SecondsUntilDay(days.SecondMonthlyEnd);
  int64_t today = Today().number;
  data.MonthlyDailyReward = days.MonthlyClaim == today;
  data.MonthlyXinDailyReward = days.SecondMonthlyClaim == today;
  data.LifelongDailyReward = days.LifelongClaim == today;
}

// A card that is due ends with the new day, which also lowers the limits.
StateRefresh countDownCards([](Player& player) {
  auto& data = player.data;
  auto& days = CardDaysOf(player);
  auto update = [](int64_t& secondsLeft, int64_t end) {
    if (secondsLeft > 0) secondsLeft = std::max<int64_t>(1, SecondsUntilDay(end));
  };
  update(data.MonthlyCardEndTime, days.MonthlyEnd);
  update(data.MonthlyXinCardEndTime, days.SecondMonthlyEnd);
});

Arrival refreshCardsAndLimits([](Player& player) {
  RefreshCards(player);
  UpdateLimits(player);
});

auto HeldMonthlyCards(const GamePlayerData& data) {
  return std::pair(data.MonthlyCardEndTime > 0, data.MonthlyXinCardEndTime > 0);
}

NewDay reopenCardClaims([](Player& player) {
  auto& data = player.data;
  auto before = HeldMonthlyCards(data);
  std::pair timesLeft(data.MonthlyCardEndTime, data.MonthlyXinCardEndTime);
  RefreshCards(player);
  auto now = HeldMonthlyCards(data);
  if (now == before) {
    // Nothing was sent, so the times left stay as they were last told.
    std::tie(data.MonthlyCardEndTime, data.MonthlyXinCardEndTime) = timesLeft;
    return;
  }
  UpdateLimits(player);
  // After a wrong date a card may be held again, which only the whole state can tell.
  if (now.first > before.first || now.second > before.second) player.PushAll();
});

Veteran holdSecondMonthlyCard([](Player& player) {
  CardDaysOf(player).SecondMonthlyEnd = Today().number + 19;
});

void GrantPrivileges(Player& player, int32_t card) {
  UpdateLimits(player);
  auto message = NewChatMessage(player, kWorldRoomId, "");
  message->MsgType = int32_t(ChatMessageType::CardBought);
  message->Privilege = card;
  PostChatMessage(player.server, message);
}

void RequireNoMonthlyCard(PackPurchase& sale) {
  if (sale.player.data.MonthlyCardEndTime > 0)
    RefuseRepetition(sale.player, "You hold this card already");
}
void HandOutMonthlyCard(const PackPurchase& sale) {
  auto& days = CardDaysOf(sale.player);
  days.MonthlyEnd = Today().number + kDaysOfMonthlyCard;
  sale.player.data.MonthlyCardEndTime = SecondsUntilDay(days.MonthlyEnd);
  GrantPrivileges(sale.player, sale.row.Id);
}
PackStep monthlyCard({PackType::MonthlyCard},
                     {.check = RequireNoMonthlyCard, .apply = HandOutMonthlyCard});

void RequireNextLifelongLevel(PackPurchase& sale) {
  auto& data = sale.player.data;
  int32_t next = data.GotLifelongCard ? data.LifelongCardLevel + 1 : Cards::kFirstLifelong;
  if (sale.row.Id < next) RefuseRepetition(sale.player, "You hold this card already");
  if (sale.row.Id > next) throw Refusal("You need the card before this one");
}
// Each new level opens the day's claim again.
void HandOutLifelongCard(const PackPurchase& sale) {
  auto& data = sale.player.data;
  data.GotLifelongCard = true;
  data.LifelongCardLevel = sale.row.Id;
  data.LifelongDailyReward = false;
  CardDaysOf(sale.player).LifelongClaim = 0;
  GrantPrivileges(sale.player, sale.row.Id);
}
PackStep lifelongCard({PackType::LifelongCard},
                      {.check = RequireNextLifelongLevel, .apply = HandOutLifelongCard});

void SellCard(Player& player, int32_t rechargeId, PackType packType, int32_t paysWithStarDiamonds) {
  auto row = Lookup<RechargeConfig>(rechargeId);
  if (!row || row->RechargeType != packType) throw Refusal("No such card");
  if (paysWithStarDiamonds != 1) throw Refusal("Cards cost star diamonds");
  SellPack(player, *row, {});
}

Command buyMonthlyCard("BuyMonthlyCard", [](Player& player, int32_t payment) {
  SellCard(player, Cards::kMonthly, PackType::MonthlyCard, payment);
  return player.data.MonthlyCardEndTime;
});

Command buyLifelongCard("BuyLifelongCard", [](Player& player, int32_t payment, int32_t level) {
  SellCard(player, level, PackType::LifelongCard, payment);
  return true;
});

Items PayDailyReward(Player& player, bool isHeld, bool& isClaimed, int64_t& claimDay,
                     const List<std::string>& reward) {
  if (!isHeld) throw Refusal("You don't hold this card");
  if (isClaimed) RefuseRepetition(player, "Come back tomorrow");
  isClaimed = true;
  claimDay = Today().number;
  Items goods = ItemsOf(reward);
  GrantAndShow(player, goods);
  return goods;
}

Command claimMonthlyCard("GetMonthlyCardDailyReward", [](Player& player) {
  return PayDailyReward(player, player.data.MonthlyCardEndTime > 0, player.data.MonthlyDailyReward,
                        CardDaysOf(player).MonthlyClaim, Cards::DailyRewardOf(Cards::kMonthly));
});

Command claimSecondMonthlyCard("GetMonthlyXinCardDailyReward", [](Player& player) {
  return PayDailyReward(player, player.data.MonthlyXinCardEndTime > 0,
                        player.data.MonthlyXinDailyReward, CardDaysOf(player).SecondMonthlyClaim,
                        Cards::DailyRewardOfSecondMonthly());
});

Command claimLifelongCard("GetLifelongCardDailyReward", [](Player& player) {
  return PayDailyReward(player, player.data.GotLifelongCard, player.data.LifelongDailyReward,
                        CardDaysOf(player).LifelongClaim,
                        Cards::DailyRewardOf(Cards::CurrentLifelong(player.data)));
});

}  // namespace
}  // namespace Sandbox
