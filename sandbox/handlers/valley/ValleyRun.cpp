/*
 * Runs the valley's weekly cycle. RequireValley is the way into a running week: it checks that the
 * version is open, fetches the player's run and fills it on the first visit. Income isn't added by
 * a timer; AccrueIncome works it out from the clock whenever somebody needs it, so it has to run
 * before income is read or a slot changes. PayOutValley closes a run, with task rewards, leftover
 * crystals and a prize by place. The queries, rankings, packs and reminder build on these same
 * steps.
 */
#include "sandbox/handlers/valley/ValleyRun.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Sentence.h"
#include "sandbox/handlers/events/EventTasks.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Dragons.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

constexpr int32_t kValleyLevel = 15;

ScheduledActivity firstValley(kFirstValley.activity, InSeasonWeeks({2, 4}),
                              {.level = kValleyLevel});
ScheduledActivity secondValley(kSecondValley.activity, InSeasonWeeks({1, 3}),
                               {.level = kValleyLevel});
// The client's red points look for these two, whichever version runs.
ScheduledActivity valleyPacks(Activity::ValleyPacks, ThisWeek, {.level = kValleyLevel});
ScheduledActivity wishTree(Activity::WishTree, ThisWeek, {.level = kValleyLevel});

// Gives the second version whenever the first isn't running, even if neither is open to the
// player. Callers still need RequireValley or a check of their own.
const ValleyVersion& RunningValley() {
  return firstValley.IsRunning() ? kFirstValley : kSecondValley;
}

const ScheduledActivity& ActivityOf(const ValleyVersion& version) {
  return version.activity == firstValley.id ? firstValley : secondValley;
}

// Declared ahead because the payout and the records need each other: valleyRuns takes this
// function, which reads valleyRuns again through CrystalsInWeek.
Payout PayOutValley(Player& player, ValleyRun& run);
const PeriodRecord<ValleyRun> valleyRuns("Valley", &ValleyRun::Week, ThisWeek, "Dragon Valley",
                                         PayOutValley,
                                         {kFirstValley.packType, kSecondValley.packType});

// The player's state holds the record only while the client's copy is current. No push carries it,
// so after a change that the client didn't ask for, the client is behind until its next query.
void MarkClientsCopyStale(Player& player) { player.data.dragonExploringData = nullptr; }

// In seconds, from the version's minutes: 10 minutes give 600.
int64_t PeriodOf(const ValleyVersion& version) { return int64_t(version.minutes) * 60; }

// Rivals dig steadily all week, by their level.
int64_t CrystalsInWeek(Player& player, const ValleyVersion& version, int64_t weekNumber) {
  if (!IsRivalId(player.id)) {
    // The stored run may belong to another week than the one asked about, so its number is
    // compared and a mismatch counts as zero.
    const ValleyRun& run = valleyRuns.Stored(player);
    return run.Week == weekNumber ? run.Gathered : 0;
  }
  int32_t level = player.data.GameData->Level;
  if (level < kValleyLevel) return 0;
  Period week = WeekNumbered(weekNumber);
  // Whole periods since the week began, with the time capped at its end, so the score of a
  // finished week stays put. With periods of 600 seconds, one day gives 86400 / 600 = 144; a rival
  // of level 20 then has 3 * 20 * 144 = 8640 as the base of the score.
  int64_t periods = (std::min(Time::UnixSeconds(), week.end) - week.start) / PeriodOf(version);
  return MadeUpScore(player, "valley", 3.0 * level * double(periods));
}

// Crystals that weren't collected don't count for the place.
Payout PayOutValley(Player& player, ValleyRun& run) {
  // Without a record the player never entered the valley that week, so there is nothing to pay.
  if (!run.Record) return {};
  // Counts the income up to the week's end while the dragons are still in their slots; they are
  // cleared further down.
  AccrueIncome(run);
  const ValleyVersion& version = run.Version();
  int32_t place =
      PlaceBy(player, [&](Player& each) { return CrystalsInWeek(each, version, run.Week); });
  Payout payout{.unclaimed = TakeTaskRewards(player, run.Record->Task, &DragonTaskData::IsComplete),
                .prizes = PrizeOfPlace(version.rankType, place),
                .news = "The week in the valley is over, and your dragons are home."};
  // Leftover crystals go into the payout but not into Gathered, which the place was taken from.
  if (int32_t crystals = std::exchange(run.Record->Income, 0))
    AddItems(payout.unclaimed, {{Props::MineralCrystal, crystals}});
  // Each slot keeps its lock state and loses its dragon.
  for (auto& [area, slots] : run.Record->DragonMap)
    for (auto& slot : slots) *slot = {.UnLock = slot->UnLock};
  if (place > 0)
    payout.news = Join(payout.news, Sentence(" They dug their way to place {0}.", place));
  MarkClientsCopyStale(player);
  return payout;
}

// Builds a valley with every slot locked and no tasks. It serves both as the start of a run and as
// the answer for a version that isn't running, so it must not touch the player's stored run.
Ptr<DragonExploringData> LockedValley(const Player& player, const ValleyVersion& version) {
  auto record = New<DragonExploringData>();
  record->ActivityId = int32_t(version.activity);
  record->RoleId = player.id;
  record->UpdateTime = Time::UnixSeconds();
  record->IncomeTime = PeriodOf(version);
  for (auto& area : ConfigManager::Instance().GetList<DragonExploringConfig>())
    for (size_t pos = 0; pos < area->CostItemNum.size(); ++pos)
      record->DragonMap[area->Id].push_back(New<DragonItemData>());
  record->Task = kEmpty;
  return record;
}

// The very first slot is a gift.
void BeginRun(Player& player, ValleyRun& run) {
  const ValleyVersion& version = RunningValley();
  auto& tables = ConfigManager::Instance();
  // Only the week's number is carried over; Gathered falls back to zero. The record has to be in
  // place before the next two lines use it.
  run = {.Week = run.Week, .Record = LockedValley(player, version)};
  run.Record->SlotAt(tables.GetConfigByIndex<DragonExploringConfig>(0)->Id, 0)->UnLock = true;
  run.Record->Task = BeginEventTasks<DragonTaskData>(player, int32_t(version.activity));
}

// Fetched anew before the record goes to the client and after a sale, since the record holds only
// a copy of the counts.
void ListPacks(Player& player, ValleyRun& run) {
  run.Record->PackList = ListPackCounts<DragonPickData>(player, run.Version().packType);
}

// The client asks on its own, also about a version whose week has ended. That is no error: it gets
// a locked valley without time left.
Ptr<DragonExploringData> DescribeValley(Player& player, const ValleyVersion& version) {
  if (!ActivityOf(version).IsRunning()) {
    MarkClientsCopyStale(player);
    return LockedValley(player, version);
  }
  ValleyRun& run = RequireValley(player, version);
  AccrueIncome(run);
  ListPacks(player, run);
  run.Record->RemainingTime = int32_t(ThisWeek().SecondsLeft());
  // The state now points to the run's own record, not to a copy, so later changes to the record
  // show in both.
  return player.data.dragonExploringData = run.Record;
}

// A light query that only brings income and countdown up to date. A version that isn't running
// gives no income and a full period.
DragonExploringIncome DescribeIncome(Player& player, const ValleyVersion& version) {
  if (!ActivityOf(version).IsRunning()) return {0, PeriodOf(version)};
  ValleyRun& run = RequireValley(player, version);
  AccrueIncome(run);
  return {run.Record->Income, run.Record->IncomeTime};
}

Command getValley("GetDragonExploring",
                  [](Player& player) { return DescribeValley(player, kFirstValley); });
Command getValleyV2("GetDragonExploringV2",
                    [](Player& player) { return DescribeValley(player, kSecondValley); });
Command getIncome("GetDragonExploringIncome",
                  [](Player& player) { return DescribeIncome(player, kFirstValley); });
Command getIncomeV2("GetDragonExploringIncomeV2",
                    [](Player& player) { return DescribeIncome(player, kSecondValley); });

// The pack type tells the version. It is used before the sale as a check and after it to reach the
// run, so a pack of a version that isn't open is refused.
ValleyRun& RequireValleyOfPack(const PackPurchase& sale) {
  bool isFirst = sale.row.RechargeType == kFirstValley.packType;
  return RequireValley(sale.player, isFirst ? kFirstValley : kSecondValley);
}
PackStep sellValleyPacks({kFirstValley.packType, kSecondValley.packType},
                         {.check = RequireValleyOfPack, .apply = [](const PackPurchase& sale) {
                            ListPacks(sale.player, RequireValleyOfPack(sale));
                          }});

// Gives zero outside the version's own week, so the crystals of one version never count in the
// other's ranking.
int64_t CrystalsNow(Player& player, const ValleyVersion& version) {
  return ActivityOf(version).IsRunning() ? CrystalsInWeek(player, version, ThisWeek().number) : 0;
}
RankingType firstValleyRanking(kFirstValley.rankType,
                               [](Player& player) { return CrystalsNow(player, kFirstValley); });
RankingType secondValleyRanking(kSecondValley.rankType,
                                [](Player& player) { return CrystalsNow(player, kSecondValley); });

// Tasks count from the first login of the week, not from the first visit.
NewDay enterValley([](Player& player) {
  // The wish tree runs every week with the valley's level, so it answers for both versions.
  // Without this test RequireValley would refuse a player whose level is too low.
  if (wishTree.IsOpenTo(player)) RequireValley(player, RunningValley());
});

// It is due when as many crystals wait as a quick gain would bring. They are counted on a copy,
// since the client doesn't learn of them here.
Reminder remindOfCrystals(EBadgeIDEnum::OpenServer_Dragon_Place_Get, [](Player& player) {
  if (!wishTree.IsOpenTo(player)) return false;
  ValleyRun run = RequireValley(player, RunningValley());
  // Copying the run copies only the pointer to its record. Without a record of its own, the count
  // below would change the stored one.
  run.Record = New<DragonExploringData>(*run.Record);
  AccrueIncome(run);
  int64_t waiting = run.Record->Income;
  // The first test matters when no dragon digs: the gain is then 0, and 0 >= 0 alone would remind
  // for nothing.
  return waiting > 0 && waiting >= run.Record->TotalGain() * DragonExploringData::kQuickGainPeriods;
});

// Carries a note from the veteran's setup to the next arrival, when the dragons can be placed.
struct VeteransNests {
  bool AwaitDragons = false;
  FIELDS(AwaitDragons)
};

Veteran veteransValley([](Player& player) {
  auto& areas = ConfigManager::Instance().GetList<DragonExploringConfig>();
  ValleyRun& run = RequireValley(player, RunningValley());
  // Open slots for the first four areas in table order: four in the first, one in the fourth.
  const int32_t openSlots[] = {4, 3, 2, 1};
  for (size_t area = 0; area < std::size(openSlots); ++area)
    for (int32_t pos = 0; pos < openSlots[area]; ++pos)
      run.Record->SlotAt(areas[area]->Id, pos)->UnLock = true;
  run.Record->Income = 1840;
  run.Record->TreeNum = 12;
  run.Gathered = player.data.GameData->Asserts[Props::MineralCrystal] = 26400;
  player.data.GameData->Asserts[areas[0]->UnlockCostItem[0]] = 18;
  player.data.GameData->Asserts[Props::WishToken] = 14;
  player.Own<VeteransNests>("VeteransNests").AwaitDragons = true;
});

// The veteran has dragons only when all shares have run. They go to their favourite areas.
void SendVeteransDragons(Player& player) {
  ValleyRun& run = RequireValley(player, RunningValley());
  // Replaces the tasks that were begun with the run, so they start from the player as set up by
  // now.
  run.Record->Task = BeginEventTasks<DragonTaskData>(player, int32_t(run.Version().activity));
  for (auto& area : ConfigManager::Instance().GetList<DragonExploringConfig>()) {
    int32_t pos = 0;
    for (int32_t kind : area->DragonId) {
      auto dragon = FirstWith(&DragonDetail::ConfigId, kind, DragonBagOf(player).Dragons);
      // The position moves on only when a dragon was placed, so kinds that the player lacks leave
      // no gap. At a locked slot it stays, and the area's other dragons are passed over.
      if (dragon && run.Record->SlotAt(area->Id, pos)->UnLock)
        PlaceInValley(player, run, area->Id, pos++, dragon->Number());
    }
  }
}

Arrival arriveInValley([](Player& player) {
  // The exchange clears the note while reading it, so the dragons are sent once.
  if (std::exchange(player.Own<VeteransNests>("VeteransNests").AwaitDragons, false))
    SendVeteransDragons(player);
  MarkClientsCopyStale(player);
});

}  // namespace

// Read from the record and not from the calendar, so a run that is paid out after its week still
// knows its version. The record must exist.
const ValleyVersion& ValleyRun::Version() const {
  return Record->ActivityId == kFirstValley.activity ? kFirstValley : kSecondValley;
}

ValleyRun& RequireValley(Player& player, const ValleyVersion& version) {
  ActivityOf(version).Require(player);
  // Comes after the check, so a refused player gets no run.
  ValleyRun& run = valleyRuns.Of(player);
  if (!run.Record) BeginRun(player, run);
  return run;
}

// Periods count from the week's start.
void AccrueIncome(ValleyRun& run) {
  DragonExploringData& record = *run.Record;
  Period week = WeekNumbered(run.Week);
  int64_t period = PeriodOf(run.Version());
  // Nothing is dug after the week's end, however late the payout comes.
  int64_t now = std::min(Time::UnixSeconds(), week.end);
  // If the last count lies after now, as when the clock went back, it is pulled to now, so the
  // periods can't be negative.
  record.UpdateTime = std::min(record.UpdateTime, now);
  int64_t periods = (now - week.start) / period - (record.UpdateTime - week.start) / period;
  // Summed in 64 bits and capped before it is narrowed to 32.
  record.Income = int32_t(std::min<int64_t>(record.Income + periods * record.TotalGain(),
                                            DragonExploringData::kMostIncome));
  record.UpdateTime = now;
  record.IncomeTime = period - (now - week.start) % period;
}

void RecallFromValley(Player& player, int64_t dragonId) {
  // Takes the run as stored, without RequireValley, so a recall neither refuses nor begins a run
  // when the valley is closed.
  ValleyRun& run = valleyRuns.Stored(player);
  if (!run.Record) return;
  for (auto& [area, slots] : run.Record->DragonMap) {
    auto slot = FirstWith(&DragonItemData::DragonId, dragonId, slots);
    if (!slot) continue;
    // Must come before the slot is emptied, or the dragon's work since the last count would be
    // lost.
    AccrueIncome(run);
    *slot = {.UnLock = true};
    MarkClientsCopyStale(player);
  }
}

void PlaceInValley(Player& player, ValleyRun& run, int32_t areaRowId, int32_t pos,
                   int64_t dragonId) {
  auto slot = run.Record->SlotAt(areaRowId, pos);
  if (!slot || !slot->UnLock) throw Refusal("This dig site is locked");
  auto dragon = DragonBagOf(player).Find(dragonId);
  if (!dragon) throw Refusal("No such dragon");
  AccrueIncome(run);
  // Frees the dragon's former slot, so it never digs in two. If that is the target slot itself, it
  // is emptied here and filled again below.
  RecallFromValley(player, dragonId);
  auto& favoured = Lookup<DragonExploringConfig>(areaRowId)->DragonId;
  *slot = {dragonId, dragon->ConfigId, std::ranges::count(favoured, dragon->ConfigId) > 0, true};
}

}  // namespace Sandbox
