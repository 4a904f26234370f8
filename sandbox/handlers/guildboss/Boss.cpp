/*
 * Answers the client's requests about the guild boss: its state, a fight, more tries and the
 * rankings. The run comes from CurrentBossRun, so an ended run is settled and the rivals' fights
 * are played before it is read. A fight spends a try, strikes level after level through
 * GuildBossFight::Wound, and then brings rewards and contribution points. Tries belong to the
 * player, while the level, its wounds and the shares belong to the guild's entry in the run.
 */
#include <algorithm>

#include "foundation/config/Props.h"
#include "records/Battle.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/GuildBoss.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/handlers/guildboss/BossRun.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Rankings.h"

namespace Sandbox {
namespace {

constexpr int32_t kFreeBossTries = 2, kCoinsOfBossFight = 20;
constexpr size_t kBossPlacesListed = 50;

// Free tries come anew each day and are used first. Those of war horns keep.
struct BossTries {
  // The day of the last refill. It begins at 0, so the first call of BossTriesOf fills the free
  // tries.
  int64_t Day = 0;
  int32_t Free = 0, Added = 0;
  FIELDS(Day, Free, Added)

  int32_t Left() const { return Free + Added; }
};

BossTries& BossTriesOf(Player& player) {
  BossTries& tries = player.Own<BossTries>("GuildBossTries");
  // The exchange stores today and yields the day before it, so the refill happens once a day. Free
  // is set rather than raised: 1 free and 3 added tries left from yesterday make 2 + 3 = 5 today.
  if (int64_t today = Today().number; std::exchange(tries.Day, today) != today)
    tries.Free = kFreeBossTries;
  return tries;
}

BossRun& RequireBoss(Player& player) {
  RequireGuild(player);
  BossRun& run = CurrentBossRun(player.server);
  // IsRunning compares with the start alone. That is enough here, because CurrentBossRun has just
  // replaced a run whose end had passed.
  if (!run.IsRunning()) throw Refusal("This isn't open right now");
  return run;
}

Command getBoss("GetUnionBossData", [](Player& player) {
  UnionBossData boss;
  // Without a guild the client gets the default data instead of a refusal.
  if (player.data.UnionId.empty()) return boss;
  BossRun& run = CurrentBossRun(player.server);
  const GuildBossFight& fight = run.Fights[player.data.UnionId];
  boss.BossId = fight.Level().Id;
  boss.MaxHp = fight.Level().Hp;
  boss.CurHp = fight.Health();
  boss.TotalDamage = uint64_t(fight.Damage);
  boss.StartTime = boss.BossNextTime = run.Start;
  boss.BossEndTime = run.End;
  boss.ChallengeTimes = BossTriesOf(player).Left();
  int64_t now = Time::UnixSeconds();
  // Just one of the two countdowns is set, and the other keeps its default.
  if (run.IsRunning())
    boss.RemainTime = run.End - now;
  else
    boss.NextOpenTime = run.Start - now;
  return boss;
});

// The hero takes on one level after the other, until the rounds are over. Returns the levels that
// fell.
std::vector<const UnionBossConfig*> FightLevels(Player& player, UnionData& guild,
                                                GuildBossFight& fight,
                                                UnionBossBattleData& result) {
  std::vector<const UnionBossConfig*> fallen;
  Fighter hero = FighterOf(player);
  result.BossTotalDamage = hero.attributes.hp;
  // The rounds are one budget for the whole fight. If it were 10 and the first level took 4, the
  // next level would get 6.
  for (int32_t rounds = kGuildFightRounds; rounds > 0 && hero.Health() > 0;) {
    const UnionBossConfig& level = fight.Level();
    // Must be read before Wound moves LevelIndex. Afterwards the fall of the last level but one
    // would look like that of the last.
    bool isLast = fight.IsAtLastLevel();
    Fighter boss = BossOf(level, hero);
    // A level keeps what the whole guild has dealt to it, so the new boss starts with those
    // wounds.
    boss.wounds = fight.Wounds;
    // The hero carries wounds from level to level, so what this level inflicts is the difference
    // to this value.
    int64_t heroWounds = hero.wounds;
    rounds -= int32_t(ResolveFight(hero, boss, rounds)->BattleRounds.size());

    // Counts this fight's part of the wounds, and no more than the level had left. With 1000
    // health, 900 wounds before and 1050 after, 150 is cut to 100. A boss that ends with fewer
    // wounds than before counts as 0.
    int64_t dealt = std::clamp<int64_t>(boss.wounds - fight.Wounds, 0, fight.Health());
    int64_t suffered = std::max<int64_t>(hero.wounds - heroWounds, 0);
    result.RoundDamages.push_back(New<UnionBossDamageResult>(dealt, suffered));
    result.CurTotalDamage += dealt;
    // False means that the level still stands, so the fight is over for this hero.
    if (!fight.Wound(guild, *guild.FindMember(player.id), dealt, Time::UnixSeconds())) break;
    // `level` refers to the config entry, so it still names the fallen level although the fight
    // has moved on.
    fallen.push_back(&level);
    // The last level rises again with full health. Stopping here keeps one fight from felling it
    // repeatedly.
    if (isLast) break;
  }
  return fallen;
}

// Every fight brings coins and perhaps the level's drop. A kill rewards whoever struck the blow.
List<Ptr<UnionRewards>> GrantBossRewards(Player& player, const UnionBossConfig& first,
                                         const std::vector<const UnionBossConfig*>& fallen) {
  Items items{{Props::GuildCoin, kCoinsOfBossFight}};
  // The drop is rolled once, for the level at which the fight began, however many levels fell.
  if (Random::Value() < first.DropProbability)
    AddItems(items, {{first.DropItem, first.DropItemCount}});
  for (auto* level : fallen)
    AddItems(items, ItemsOf(level->KillRewardItem, level->KillRewardItemCount));
  Grant(player, items);
  return AsGuildRewards(items);
}

Command challengeBoss("UnionBossChallenge", [](Player& player) {
  BossRun& run = RequireBoss(player);
  BossTries& tries = BossTriesOf(player);
  if (tries.Left() < 1) throw Refusal("No attempts are left");
  // The conditional picks the field itself, so the decrement changes the stored tries. When Free
  // is 0, the check above guarantees that Added is at least 1.
  --(tries.Free > 0 ? tries.Free : tries.Added);

  auto guild = GuildOf(player);
  GuildBossFight& fight = run.Fights[guild->Id];
  // Wound records damage and time but no fights, so the fight is counted here, even if it deals
  // nothing.
  ++fight.Shares[player.id].Fights;
  // The starting level and health have to be noted before FightLevels changes them. The drop
  // depends on this level too.
  const UnionBossConfig& first = fight.Level();
  UnionBossBattleData result;
  result.StartBossId = first.Id;
  result.StartHp = fight.Health();
  auto fallen = FightLevels(player, *guild, fight, result);
  result.Rewards = GrantBossRewards(player, first, fallen);
  result.EndBossId = fight.Level().Id;
  result.UnionTotalDamage = uint64_t(fight.Damage);
  Contribute(*guild, player.id, kPointsOfGuildFight);
  return result;
});

// Without a count, one horn is blown.
Command addBossTries("AddUnionBossChallengeTimes", [](Player& player, List<int32_t> counts) {
  int32_t count = counts.empty() ? 1 : counts[0];
  if (count < 1) throw Refusal("Choose how many");
  // Comes before the payment, so that no horn is spent while the boss is closed. The tries are
  // added last and stay as they were if Pay throws.
  RequireBoss(player);
  Pay(player, {{Props::WarHorn, count}});
  BossTries& tries = BossTriesOf(player);
  tries.Added += count;
  return tries.Left();
});

// Goes through all places even after the list is full, because the player's own place may lie
// further down. Ranks count from 0: whoever is 73rd gets rank 72 in SelfData and no row among the
// 50.
void ListFighters(Player& player, const BossRun& run, UnionBossRankData& ranking) {
  int32_t rank = 0;
  for (auto& place : RankFighters(run)) {
    if (place.id == player.id) {
      ranking.SelfData = New<UnionBossPersonalDamageData>(Server::kId, place.id,
                                                          uint64_t(place.damage), place.time, rank);
    }
    if (ranking.PersonalRank.size() < kBossPlacesListed) {
      auto row = New<UnionBossPersonalRank>();
      FillFace(*row, player.server.FindPlayer(place.id));
      row->Damage = uint64_t(place.damage);
      row->Rank = rank;
      ranking.PersonalRank.push_back(row);
    }
    ++rank;
  }
}

void ListGuilds(Player& player, BossRun& run, UnionBossRankData& ranking) {
  int32_t rank = 0;
  for (auto& place : RankGuilds(player.server, run)) {
    // The result needs no null check, since RankGuilds leaves out guilds that aren't among the
    // saved ones.
    auto guild = FirstWith(&UnionData::Id, place.id, SavedGuilds(player.server));
    int32_t bossId = run.Fights[place.id].Level().Id;
    auto damage = uint64_t(place.damage);
    if (place.id == player.data.UnionId) {
      ranking.SelfUnionData =
          New<UnionBossDamageData>(Server::kId, place.id, bossId, damage, place.time, rank);
    }
    ranking.UnionRank.push_back(New<UnionBossUnionRank>(place.id, guild->Name, guild->Logo, bossId,
                                                        damage, place.time, rank++,
                                                        Localized(Server::kName)));
  }
}

Command getBossRanking("GetUnionBossRankData", [](Player& player) {
  auto guild = RequireGuild(player);
  BossRun& run = CurrentBossRun(player.server);
  UnionBossRankData ranking{kEmpty, kEmpty, kEmpty, nullptr, nullptr};
  ListFighters(player, run, ranking);
  ListGuilds(player, run, ranking);
  // The log covers all who have a share in this guild's fight, including those whose damage is 0,
  // unlike the rankings.
  for (auto& [id, share] : run.Fights[guild->Id].Shares) {
    ranking.Logs.push_back(New<UnionBossLogData>(player.server.FindPlayer(id).data.Name, id,
                                                 uint64_t(share.Damage), share.Fights));
  }
  std::ranges::stable_sort(ranking.Logs.Edit(), std::greater(),
                           [](auto& log) { return log->TotalDamage; });
  return ranking;
});

// A pack of this type can be bought under the same conditions as a fight: a guild and a running
// boss.
PackStep bossPacks({PackType::GuildBoss},
                   {.check = [](PackPurchase& sale) { RequireBoss(sale.player); }});

}  // namespace
}  // namespace Sandbox
