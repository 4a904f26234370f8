#include "foundation/config/Props.h"
#include "records/guild/Guild.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/handlers/kingdom/boards/Standings.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Mail.h"

// What the places of an event pay. Events repeat all day, and the best place of the day counts.
namespace Sandbox::GuildWar {
namespace {

struct PrizeBand {
  int32_t first, last;
  int32_t scales, gems, shells, fruits;
};

// The last bands reach far enough for everybody.
constexpr PrizeBand kPlayerBands[] = {{1, 1, 1000, 300, 30, 5},  {2, 2, 800, 240, 24, 4},
                                      {3, 3, 650, 200, 20, 3},   {4, 10, 500, 150, 15, 2},
                                      {11, 30, 350, 100, 10, 1}, {31, 80, 200, 60, 6, 0},
                                      {81, 999, 100, 30, 0, 0}};
constexpr PrizeBand kGuildBands[] = {{1, 1, 800, 200, 20, 0},
                                     {2, 2, 600, 160, 16, 0},
                                     {3, 3, 500, 120, 12, 0},
                                     {4, 8, 360, 80, 8, 0},
                                     {9, 99, 200, 40, 4, 0}};
// Of a guild's band, for its leader, a deputy and a member.
constexpr int32_t kPercentOfRole[] = {150, 125, 100};
constexpr int32_t kPlayerPrize = 1, kGuildPrize = 2;

struct PaidDays {
  int64_t PlayerPrize = -1, GuildPrize = -1, Honour = -1;
  // All that the two prizes have brought on their days.
  Items PlayerItems, GuildItems;
  FIELDS(PlayerPrize, GuildPrize, Honour, PlayerItems, GuildItems)
};

PaidDays& PaidDaysOf(Player& player) { return player.Own<PaidDays>("GuildWarPrizes"); }

Items PrizeOf(const PrizeBand& band, int32_t percent = 100) {
  Items items{{kDragonScale, band.scales},
              {Props::Gems, band.gems},
              {kEggShell, band.shells},
              {kDragonFruit, band.fruits}};
  for (auto& item : items) item.Count = item.Count * percent / 100;
  std::erase_if(items, [](auto& item) { return item.Count == 0; });
  return items;
}

template <size_t Count>
const PrizeBand* BandOf(const PrizeBand (&bands)[Count], int32_t place) {
  for (auto& band : bands)
    if (band.first <= place && place <= band.last) return &band;
  return nullptr;
}

void AddPrizeRow(List<Ptr<DKRankingRewardData>>& rows, int32_t type, const PrizeBand& band,
                 int32_t role, int32_t percent) {
  auto row = New<DKRankingRewardData>();
  row->Id = int32_t(rows.size()) + 1;
  row->Type = type;
  row->RoleType = role;
  row->RankId = row->MinRank = band.first;
  row->MaxRank = band.last;
  for (auto& item : PrizeOf(band, percent)) {
    row->Props.push_back(item.Id);
    row->PropsCount.push_back(int32_t(item.Count));
  }
  rows.push_back(row);
}

Command getPrizes("DKRankingReward", [](Player& player) {
  const Event& event = VisitEvent(player);
  auto players = New<DKPlayerRankingRewards>();
  players->PlayerRanking = StandingOfMember(player.server, event, player.id);
  for (auto& band : kPlayerBands) AddPrizeRow(players->Rewards, kPlayerPrize, band, 0, 100);
  auto guilds = New<DKUnionRankingRewards>();
  guilds->UnionRanking = StandingOfGuild(event, GuildIdOf(player));
  for (auto& band : kGuildBands) {
    int32_t role = 0;
    for (int32_t percent : kPercentOfRole)
      AddPrizeRow(guilds->Rewards, kGuildPrize, band, ++role, percent);
  }
  return RankingReward{players, guilds};
});

int32_t PercentForPosition(Player& player, const std::string& guildId) {
  auto& [leader, deputy, member] = kPercentOfRole;
  if (auto guild = GuildOf(player); guild && guild->Id == guildId)
    for (auto& each : guild->Members) {
      if (each->RoleId != player.id) continue;
      if (each->Job == GuildJob::Leader) return leader;
      if (each->Job == GuildJob::Deputy) return deputy;
    }
  return member;
}

void MailPrizes(Player& player, const Event& event) {
  auto own = StandingOfMember(player.server, event, player.id);
  if (!own) return;
  int64_t day = DayOfEvent(event);
  PaidDays& paid = PaidDaysOf(player);
  if (auto* band = BandOf(kPlayerBands, own->RankIndex))
    MailPrizeOfDay(player, day, paid.PlayerPrize, paid.PlayerItems,
                   {"Dragon Kingdom: your place",
                    Sentence("With {0} points, you finished in place {1} among all fighters.",
                             own->Point, own->RankIndex),
                    PrizeOf(*band)});

  auto guild = StandingOfGuild(event, own->UnionId);
  if (auto* band = guild ? BandOf(kGuildBands, guild->RankIndex) : nullptr)
    MailPrizeOfDay(player, day, paid.GuildPrize, paid.GuildItems,
                   {"Dragon Kingdom: your Alliance",
                    Sentence("With {0} ranking points, your Alliance finished in place {1}.",
                             guild->Point, guild->RankIndex),
                    PrizeOf(*band, PercentForPosition(player, guild->UnionId))});
}

EndListener mailPrizes([](Server& server, const Event& event) {
  for (auto& id : event.Visitors) MailPrizes(server.FindPlayer(id), event);
});

Command takeHonourReward("DKGetHonorReward", [](Player& player) {
  if (Now().stage != Stage::Distribute) throw Refusal("The winners aren't known yet");
  if (!MarkPaid(PaidDaysOf(player).Honour, Today().number))
    throw Refusal("You have had today's honour reward");
  GrantAndShow(player, {{Props::Gems, 30}, {kDragonScale, 100}});
});

}  // namespace
}  // namespace Sandbox::GuildWar
