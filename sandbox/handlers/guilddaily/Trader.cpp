/*
 * Offers guild members a lot of goods on certain weekdays, at a price that the whole guild shares
 * and that sinks with each bargain. The commands first go through RequireVisit, which begins a
 * fresh visit on a new day and plays the rivals' turns since the last call, so the price and the
 * records are up to date before a player acts. The visit belongs to the guild, but the day of the
 * purchase is kept with the player. A player has to bargain before buying, and pays the price that
 * stands at that moment.
 */
#include <algorithm>

#include "engine/base/Random.h"
#include "foundation/config/Props.h"
#include "records/Lookup.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Reminders.h"

// The boat trader stays for three whole days of the week, each with a lot of its own. Every member
// may bargain once and then buy once, at the price that the guild has reached.
namespace Sandbox {
namespace {

constexpr int32_t kLeastCut = 40, kMostCut = 140, kPointsOfBargain = 10;
constexpr int32_t kPriceLeftToPlayers = kLeastCut;  // rivals bargain no further
constexpr int32_t kRivalVisitsADay = 2;             // one to bargain, one to buy

struct TraderLot {
  int32_t dayOfWeek, price;
  UnionAuctionProp goods[4];
};

constexpr TraderLot kTraderLots[] = {
    {1,
     1000,
     {{Props::Feather, 6}, {Props::Stamina, 300}, {Props::Hourglass, 20}, {Props::MagicStone, 80}}},
    {4,
     1100,
     {{Props::DragonLure, 10},
      {Props::DragonHoney, 200},
      {Props::Stamina, 300},
      {Props::Gold, 80000}}},
    {6,
     1200,
     {{Props::RuneKey, 8}, {Props::RuneDust, 100}, {Props::Hammer, 40}, {Props::SeaBreeze, 10}}}};

struct TraderVisit {
  int64_t Day = 0, PlayedUntil = 0;
  int32_t Price = 0;
  List<Ptr<UnionBoatTraderRecord>> Records = kEmpty;
  FIELDS(Day, PlayedUntil, Price, Records)

  Ptr<UnionBoatTraderRecord> RecordOf(const std::string& roleId) const {
    return FirstWith(&UnionBoatTraderRecord::RoleId, roleId, Records);
  }
};

// Kept with the player, who could otherwise buy again in another guild.
struct TraderPurchase {
  int64_t Day = 0;
  FIELDS(Day)
};

int64_t& PurchaseDayOf(Player& player) { return player.Own<TraderPurchase>("GuildTrader").Day; }
// The day is compared and never reset, so a purchase stops counting by itself once the day
// changes.
bool HasBoughtToday(Player& player) { return PurchaseDayOf(player) == Today().number; }

const TraderLot* TodaysLot() {
  // Days without a lot give null. Code that uses the result unchecked relies on RequireVisit
  // having refused such a day before.
  auto lot = std::ranges::find(kTraderLots, DayOfWeek(), &TraderLot::dayOfWeek);
  return lot == std::end(kTraderLots) ? nullptr : lot;
}

void Bargain(TraderVisit& visit, UnionData& guild, const UnionMembersData& member, int32_t cut,
             int64_t time) {
  visit.Price -= cut;
  visit.Records.push_back(New<UnionBoatTraderRecord>(member.RoleId, member.RoleName, cut));
  auto text = Sentence("{0} bargained the trader down by {1} gems.", member.RoleName, cut);
  WriteGuildLog(guild, text, time);
}

// A rival's cut follows from the time, so that it draws none of the game's random numbers.
void PlayRivalVisit(TraderVisit& visit, UnionData& guild, const RivalTurn& turn) {
  // The first visit of a rival leaves a record and the next one finds it, which turns it into the
  // decision to buy. With the lot of 1000 gems a rival buys at 666 or less, as the division rounds
  // down.
  if (auto record = visit.RecordOf(turn.member->RoleId)) {
    record->IsBuy = visit.Price <= TodaysLot()->price * 2 / 3;
    return;
  }
  // The remainder lies between 0 and 100, so the cut lies between 40 and 140.
  int32_t cut = kLeastCut + int32_t(turn.time % (kMostCut - kLeastCut + 1));
  // At a price of 100 a cut of 90 shrinks to 60 and leaves 40. At 40 nothing is left to cut, so
  // the rival gets no record and no line in the log.
  cut = std::min(cut, visit.Price - kPriceLeftToPlayers);
  if (cut > 0) Bargain(visit, guild, *turn.member, cut, turn.time);
}

// Plays what the rivals have done since the last call. Refuses while the trader is away.
TraderVisit& RequireVisit(Server& server, UnionData& guild) {
  const TraderLot* lot = TodaysLot();
  if (!lot) throw Refusal("The trader has sailed on");
  auto& visit = server.Shared<TraderVisit>("GuildTraderVisit " + guild.Id);
  // The whole visit is replaced, which also drops yesterday's records. Starting from the beginning
  // of the day lets the first call play all turns up to now.
  if (Period today = Today(); visit.Day != today.number)
    visit = {.Day = today.number, .PlayedUntil = today.start, .Price = lot->price};
  int64_t now = Time::UnixSeconds();
  // The mark moves on before the turns are played and never moves back, so that no span of time is
  // played twice even if the clock is set back.
  int64_t from = std::exchange(visit.PlayedUntil, std::max(now, visit.PlayedUntil));
  for (auto& turn : RivalTurns(server, guild, "visit the trader", kRivalVisitsADay, from, now))
    PlayRivalVisit(visit, guild, turn);
  return visit;
}

Command getTrader("GetUnionBoatTraderData", [](Player& player) {
  TraderVisit& visit = RequireVisit(player.server, *RequireGuild(player));
  UnionAuctionData sale{.SellProps = kEmpty,
                        .OriginPrice = TodaysLot()->price,
                        .CurrentPrice = visit.Price,
                        .Records = visit.Records,
                        .RemainTime = Today().SecondsLeft(),
                        .IsBuy = HasBoughtToday(player),
                        .IsReduce = bool(visit.RecordOf(player.id))};
  for (auto& goods : TodaysLot()->goods) sale.SellProps.push_back(New<UnionAuctionProp>(goods));
  return sale;
});

Command bargain("UnionBoatTraderReduce", [](Player& player) {
  auto guild = RequireGuild(player);
  TraderVisit& visit = RequireVisit(player.server, *guild);
  // The record alone isn't enough: who bought in another guild today and then came here has no
  // record in this visit.
  if (visit.RecordOf(player.id) || HasBoughtToday(player))
    throw Refusal("You have bargained already");
  // The price can't fall below zero, but players may take the last 40 gems that rivals leave. At a
  // price of 0 the cut is 0 and still makes the record that buying requires.
  int32_t cut = std::min(visit.Price, Random::Range(kLeastCut, kMostCut + 1));
  Bargain(visit, *guild, *guild->FindMember(player.id), cut, Time::UnixSeconds());
  Contribute(*guild, player.id, kPointsOfBargain);
  SendGuildReminders(player);
  return cut;
});

Command buyLot("UnionBoatTraderBuy", [](Player& player) {
  TraderVisit& visit = RequireVisit(player.server, *RequireGuild(player));
  auto record = visit.RecordOf(player.id);
  if (HasBoughtToday(player)) throw Refusal("You have bought this already");
  if (!record) throw Refusal("Bargain first");
  // Should the payment throw, neither the record nor the purchase day has been touched and the
  // player can try again.
  Pay(player, {{Props::Gems, visit.Price}});
  record->IsBuy = true;
  PurchaseDayOf(player) = Today().number;
  Items gains;
  for (auto& goods : TodaysLot()->goods) gains.push_back({goods.Id, goods.Count});
  Grant(player, gains);
  return gains;
});

GuildShare traderTime([](Player&, UnionData& copy) {
  // This asks for the lot only, so it neither plays the rivals' turns nor throws while the trader
  // is away.
  copy.BoatTraderRemainTime = TodaysLot() ? Today().SecondsLeft() : 0;
});

GuildReminder remindOfTrader(EBadgeIDEnum::UNION_TRADER, [](Player& player, UnionData& guild) {
  // The lot must be checked first, because RequireVisit throws on days without one. The reminder
  // ends with the bargain, even if the player hasn't bought yet.
  return TodaysLot() && !RequireVisit(player.server, guild).RecordOf(player.id) &&
         !HasBoughtToday(player);
});

}  // namespace
}  // namespace Sandbox
