// What a player takes from the map: the histories, the mined scales, and what the scales buy.
#include "records/guild/GuildWarTreasure.h"
#include "sandbox/Handler.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Stores.h"

namespace Sandbox::GuildWar {
namespace {

Command getCombatHistory("DKGetCombatHistory", [](Player& player) {
  const Event& event = VisitEvent(player);
  BattleHistoryCollection history{kEmpty, kEmpty};
  if (auto* member = event.FindMember(player.id)) history.FightingHistory = member->Fights;
  if (auto* guild = event.FindGuild(GuildIdOf(player))) history.ConquestHistory = guild->Conquests;
  return history;
});

// Each member gets all that the guild mines. This is how much of each mine one has claimed. It is
// kept for each guild, so that whoever leaves and returns can't claim the same scales again.
struct ClaimedScales {
  int64_t EventNumber = 0;
  std::vector<int64_t> ByMine;
  FIELDS(EventNumber, ByMine)
};

ClaimedScales& ClaimedScalesOf(Player& player, int64_t eventNumber, const Guild& guild) {
  auto& claimed = player.Own<ClaimedScales>("GuildWarScales " + guild.Id);
  if (claimed.EventNumber != eventNumber) claimed = {eventNumber, {}};
  claimed.ByMine.resize(guild.Mines.size());
  return claimed;
}

// The client also asks for a red dot, which is no visit. A mine that has been lost stays listed
// with what it still holds.
Command getMines("DKGetDragonScaleTile", [](Player& player) {
  MiningResourceDataCollection mines{kEmpty};
  if (!HasVisited(player)) return mines;
  const Event& event = VisitEvent(player);
  auto* guild = event.FindGuild(GuildIdOf(player));
  if (!guild) return mines;
  auto& claimed = ClaimedScalesOf(player, event.Number, *guild).ByMine;
  for (size_t i = 0; i < guild->Mines.size(); ++i) {
    const Mine& mine = guild->Mines[i];
    mines.Tiles.push_back(New<MiningResourceData>(mine.Position, mine.IsHeld ? mine.PerMinute : 0,
                                                  mine.Mined - claimed[i]));
  }
  return mines;
});

// Marks all that the guild has mined as claimed, and returns what wasn't.
int64_t TakeScales(Player& player, const Event& event, const Guild& guild) {
  auto& claimed = ClaimedScalesOf(player, event.Number, guild).ByMine;
  int64_t scales = 0;
  for (size_t i = 0; i < guild.Mines.size(); ++i)
    scales += guild.Mines[i].Mined - std::exchange(claimed[i], guild.Mines[i].Mined);
  return scales;
}

int64_t TakeScales(Player& player, const Event& event) {
  auto* member = event.FindMember(player.id);
  auto* guild = member ? event.FindGuild(member->GuildId) : nullptr;
  return guild ? TakeScales(player, event, *guild) : 0;
}

Command claimScales("DKGetScalePoint", [](Player& player) {
  const Event& event = VisitEvent(player);
  if (!event.FindGuild(GuildIdOf(player))) throw Refusal("Your Alliance isn't in this war");
  int64_t scales = TakeScales(player, event);
  if (scales == 0) throw Refusal("Nothing has been mined since your last claim");
  GrantAndShow(player, {{kDragonScale, scales}});
});

// From the events of a day that are over.
struct LeftScales {
  int64_t Day = 0, Scales = 0;
  FIELDS(Day, Scales)
};

Payout PayOutScales(int64_t scales) {
  return scales > 0 ? Payout{{{kDragonScale, scales}}} : Payout();
}

const PeriodRecord<LeftScales> leftScales("GuildWarLeftScales", &LeftScales::Day, Today,
                                          kLetterTitle, [](Player&, LeftScales& left) {
                                            return PayOutScales(std::exchange(left.Scales, 0));
                                          });

CloseListener keepScales([](Player& player, const Event& event, int64_t day) {
  int64_t scales = TakeScales(player, event);
  if (day < Today().number)
    MailPayout(player, kLetterTitle, PayOutScales(scales));
  else
    leftScales.Of(player).Scales += scales;
});

// Whoever changes guilds during an event gets what the next one mines from then on.
LeavingPayout payScales(kLetterTitle, [](Player& player, UnionData& left) {
  if (!HasVisited(player)) return Items();
  const Event& event = VisitEvent(player);
  int64_t scales = 0;
  for (const Guild& guild : event.Guilds) {
    int64_t mined = guild.ServerId == Server::kId ? TakeScales(player, event, guild) : 0;
    if (guild.Id == left.Id) scales = mined;
  }
  return PayOutScales(scales).unclaimed;
});

// While the mines work there is always a little to claim.
GuildReminder remindOfScales(EBadgeIDEnum::DragonKingdom_Spoils_Mines, [](Player& player, auto&) {
  constexpr int64_t kWorthTheWay = 100;
  const Event* event = HasVisited(player) ? &CurrentEvent(player.server) : nullptr;
  auto* guild = event ? event->FindGuild(GuildIdOf(player)) : nullptr;
  if (!guild) return false;
  int64_t scales = 0;
  for (auto& mine : guild->Mines) scales += mine.Mined;
  for (int64_t claimed : ClaimedScalesOf(player, event->Number, *guild).ByMine) scales -= claimed;
  return scales >= (Now().stage == Stage::Battle ? kWorthTheWay : 1);
});

Command getBlackMarket("DKGetShopData", [](Player& player) { return GoodsOfBlackMarket(player); });

Command buyInBlackMarket("DKBuyShopItem", [](Player& player, int32_t configId, int32_t count) {
  return BuyFromBlackMarket(player, configId, count);
});

PackStep warPacks({PackType::GuildWar},
                  {.check = [](PackPurchase& sale) { RequireGuild(sale.player); }});

GuildReminder remindOfFreePack(EBadgeIDEnum::DragonKingdom_Pack, [](Player& player, auto&) {
  auto& free = *PacksOfType(PackType::GuildWar).front();
  return TimesBought(player, free) == 0;
});

}  // namespace
}  // namespace Sandbox::GuildWar
