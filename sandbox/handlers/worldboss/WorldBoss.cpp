/*
 * Runs a daily boss with limited tries, targets for damage dealt and a ranking. Each player's day
 * is a BossDay, which fights, sweeps, purchases and claims all read and change. A fight or sweep
 * first passes SpendBossTry, which checks level, hours and tries, and then SettleBossFight, which
 * books the damage, takes the new place and grants the items. When the day is over, PayOutBossDay
 * hands out the targets that weren't claimed and the prize for the saved place. The same worldBoss
 * schedule drives the checks, the countdowns and the push to the client.
 */
#include "records/modes/WorldBoss.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "foundation/config/Arenas.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "records/Battle.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/handlers/worldboss/Wheel.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

constexpr int32_t kBossHoursRow = 1, kFreeBossTries = 3;
// What a rival deals in a day, in multiples of the rival's attack.
constexpr double kRivalDayDamage = 160;

// Tries aren't stored but derived: 3 free and 2 bought with 4 fights leave 1.
struct BossDay {
  int64_t Day = 0;
  int32_t Fights = 0, Bought = 0;
  int64_t BestDamage = 0, TotalDamage = 0;
  Map<int32_t, bool> Claimed = kEmpty;
  // After the last fight. Rivals keep their damage all day, so the day ends with it.
  int32_t Place = 0;
  FIELDS(Day, Fights, Bought, BestDamage, TotalDamage, Claimed, Place)

  int32_t TriesLeft() const { return kFreeBossTries + Bought - Fights; }
  // Damage equal to the target is enough. An id counts as claimed by being in the map, whatever
  // its value.
  bool IsDue(const WorldBossTargetConfig& target) const {
    return TotalDamage >= target.RequestDamage && !Claimed.contains(target.Id);
  }
};

Payout PayOutBossDay(Player&, BossDay& day) {
  Payout payout;
  for (auto& target : ConfigManager::Instance().GetList<WorldBossTargetConfig>()) {
    if (!day.IsDue(*target)) continue;
    day.Claimed[target->Id] = true;
    AddItems(payout.unclaimed, ItemsOf(target->PropId, target->PropsCount));
  }
  // Uses the place saved by the last fight. BossDamageToday can't supply it here, as it asks about
  // the current day and not the one being paid.
  payout.prizes = PrizeOfPlace(WorldBoss::kRankType, day.Place);
  if (day.Place > 0)
    payout.news = Sentence("Your damage for the day put you in place {0}.", day.Place);
  return payout;
}

const PeriodRecord<BossDay> bossDays("WorldBoss", &BossDay::Day, Today, "World Boss",
                                     PayOutBossDay);

BossDay& BossDayOf(Player& player) { return bossDays.Of(player); }

const WorldBossConfig& BossOfToday() {
  auto& bosses = ConfigManager::Instance().GetList<WorldBossConfig>();
  // The bosses take turns by the day's number: with three in the table, day 100 brings the one at
  // index 100 % 3 = 1.
  return *bosses[size_t(Today().number) % bosses.size()];
}

Period BossHoursOn(int64_t day) {
  auto& hours = *Lookup<WorldBossTimeConfig>(kBossHoursRow);
  return {day, TimeOnDay(day, hours.OpenTime[0], hours.OpenTime[1]),
          TimeOnDay(day, hours.OverTime[0], hours.OverTime[1])};
}

// Today's hours count until they are over, also before they begin; after that tomorrow's are next.
// With hours from 12 to 22, both 9 and 15 o'clock give today, and 23 o'clock gives the next day.
Period NextBossHours() {
  Period today = BossHoursOn(Today().number);
  return today.SecondsLeft() > 0 ? today : BossHoursOn(today.number + 1);
}

// Declared ahead because the schedule takes this function, whose body in turn asks the schedule.
void AnnounceWorldBoss(Player& player);

ScheduledActivity worldBoss(Activity::WorldBoss, NextBossHours, {.onChange = AnnounceWorldBoss});

void AnnounceWorldBoss(Player& player) {
  player.Push("WorldBossActivety",
              WorldBoss::WorldBossActivety{worldBoss.IsRunning(), kBossHoursRow});
}

void RequireBoss(Player& player) {
  RequireLevelFor(player, Feature::WorldBoss);
  if (!worldBoss.IsRunning()) throw Refusal("The boss isn't here now");
}

// Players are ranked by the damage they have booked. Rivals have none before the boss's first hour
// of the day and then a made-up score based on their attack.
int64_t BossDamageToday(Player& player) {
  if (!IsRivalId(player.id)) return BossDayOf(player).TotalDamage;
  if (!HasLevelFor(player, Feature::WorldBoss) ||
      Time::UnixSeconds() < BossHoursOn(Today().number).start)
    return 0;
  return MadeUpScore(player, "world boss",
                     double(player.data.AttributeInfo->Attack) * kRivalDayDamage);
}

RankingType bossRanking(WorldBoss::kRankType, BossDamageToday);

// Counts the try only after every refusal, so a refused fight costs nothing.
void SpendBossTry(Player& player) {
  RequireBoss(player);
  if (BossDayOf(player).TriesLeft() < 1) throw Refusal("No attempts are left");
  ++BossDayOf(player).Fights;
}

// Returns the fight's rewards.
Items SettleBossFight(Player& player, int64_t damage) {
  BossDay& day = BossDayOf(player);
  day.BestDamage = std::max(day.BestDamage, damage);
  // The total must be raised before the place is taken, because PlaceBy reads it back through
  // BossDamageToday. A sweep passes the best damage again, so it raises the total and leaves the
  // best as it is.
  day.TotalDamage += damage;
  day.Place = PlaceBy(player, BossDamageToday);
  Items rewards = ItemsOf(BossOfToday().PropsList, BossOfToday().PropsCount);
  Grant(player, rewards);
  return rewards;
}

Command getWorldBoss("GetWorldBoss", [](Player& player) {
  const BossDay& day = BossDayOf(player);
  WorldBoss::WorldBossData state{.RoleId = player.id,
                                 .ChallengeTimes = day.TriesLeft(),
                                 .Damage = day.BestDamage,
                                 .DamageReward = day.Claimed,
                                 .BuyTimes = BossOfToday().BuyMax - day.Bought,
                                 .BossId = BossOfToday().Id,
                                 .WorldBossDamage = day.TotalDamage};
  // The period is the one running or the next to come, so its end serves the countdown while the
  // boss is here and its start serves it otherwise.
  Period hours = worldBoss.Run();
  if (worldBoss.IsRunning()) {
    state.BossLeaveRemainingTime = int32_t(hours.SecondsLeft());
  } else {
    state.BossRemainingTime = int32_t(hours.start - Time::UnixSeconds());
  }
  DescribeWheel(player, state);
  if (HasLevelFor(player, Feature::WorldBoss))
    state.Top3 = Ranking(player, BossDamageToday).Rows<WorldBoss::WorldBossRankData>(3);
  return state;
});

Command fightWorldBoss("StartWorldBoss", [](Player& player) {
  // The try is spent before the fight is worked out, so a lost fight costs one too.
  SpendBossTry(player);
  Fighter hero = FighterOf(player);
  Fighter boss = BossOf(BossOfToday(), hero);
  auto record = ResolveFight(hero, boss, BossOfToday().BattleRoundMax);
  ListRewards(*record, SettleBossFight(player, record->LeftTotalDamage));
  // Read after the fight is settled, so a new best is already included.
  record->HistoryDamage = BossDayOf(player).BestDamage;
  return record;
});

Command sweepWorldBoss("QuickStartWorldBoss", [](Player& player) {
  // A reference to the stored day, so the total read after the settlement includes this sweep.
  // With a best of 500 and a total of 800, the client gets 1300.
  const BossDay& day = BossDayOf(player);
  if (day.BestDamage == 0) throw Refusal("Fight once before you sweep");
  SpendBossTry(player);
  WorldBoss::WorldBossSweepData sweep{.Assets = AsRecords(SettleBossFight(player, day.BestDamage))};
  sweep.WorldBossDamage = day.TotalDamage;
  return sweep;
});

Command buyBossTries("BuyWorldBossTimes", [](Player& player, int32_t count) {
  RequireBoss(player);
  BossDay& day = BossDayOf(player);
  const WorldBossConfig& boss = BossOfToday();
  // Checked before the prices are read, so a count that is negative or beyond the day's limit
  // never reaches the table.
  if (count < 1 || count > boss.BuyMax - day.Bought) throw Refusal("No purchases are left");
  int64_t price = 0;
  // Each further try has its own price. With 1 bought already and 2 wanted, the entries at index 1
  // and 2 are added up.
  for (int32_t i = 0; i < count; ++i) price += boss.CostNum[size_t(day.Bought + i)];
  Pay(player, {{boss.BuyCostItem, price}});
  day.Bought += count;
});

Command claimBossTarget("GetWorldBossDamageRewards", [](Player& player, int32_t id) {
  BossDay& day = BossDayOf(player);
  auto& target = Lookup<WorldBossTargetConfig>(id);
  if (day.Claimed.contains(id)) throw Refusal("Already received");
  // The lookup may have found nothing, so the row is tested before IsDue reads it.
  if (!target || !day.IsDue(*target)) throw Refusal("Deal more damage first");
  // Recorded in the same map that the payout checks, so a target claimed here isn't paid again at
  // the day's end.
  day.Claimed[id] = true;
  Items rewards = ItemsOf(target->PropId, target->PropsCount);
  Grant(player, rewards);
  return rewards;
});

// The push waits, so that it follows the player's state.
Arrival announceBossAtLogin([](Player& player) {
  if (player.data.IsRoleInit) player.server.After(0.1, [&player] { AnnounceWorldBoss(player); });
});

}  // namespace
}  // namespace Sandbox
