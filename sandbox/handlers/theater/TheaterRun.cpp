/*
 * Keeps each player's weekly run of the theater: popularity, tickets, tasks and top-up steps. Code
 * that needs the run goes through RequireTheater, which refuses while the theater is closed,
 * begins the run on first use and renews the offer on a new day. Tickets grow with time in
 * SettleTickets, which reckons from NextTicket and sets a timer for the next one. PayOutTheater
 * turns what is left of a run into prizes, unclaimed rewards and gold. The ranking reads stored
 * popularity for players and computes it for rivals.
 */
#include "sandbox/handlers/theater/TheaterRun.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "records/EventTasks.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Sentence.h"
#include "sandbox/handlers/events/EventTasks.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Tables.h"

namespace Sandbox {
namespace {

constexpr int32_t kTheaterLevel = 22;  // at which the fairies are unlocked
constexpr int32_t kPopularityRanking = 3;
// One ticket comes every 7200 seconds, which is two hours. PopularityInWeek uses the same interval
// for the shows of rivals.
constexpr int64_t kTicketSeconds = 7200, kFirstTickets = 3, kGoldForATicket = 500;

ScheduledActivity theater(Activity::Theater, InSeasonWeeks({2, 4}), {.level = kTheaterLevel});

Payout PayOutTheater(Player& player, TheaterRun& run);
const PeriodRecord<TheaterRun> theaterRuns("Theater", &TheaterRun::Week, ThisWeek, "Fairy Theatre",
                                           PayOutTheater, {PackType::Theater});

// Rivals stage a show every two hours, with fairies as good as their level.
int64_t PopularityInWeek(Player& player, int64_t weekNumber) {
  if (!IsRivalId(player.id)) {
    // Reading the stored run instead of calling RequireTheater keeps a ranking from beginning a
    // run for the players it looks at. A run from another week counts as 0.
    const TheaterRun& run = theaterRuns.Stored(player);
    return run.Record && run.Week == weekNumber ? run.Record->Value : 0;
  }
  int32_t level = player.data.GameData->Level;
  if (level < kTheaterLevel) return 0;
  Period week = WeekNumbered(weekNumber);
  // A week that is over counts in full, and the current one up to now. One day in, a rival of
  // level 30 has staged 86400 / 7200 = 12 shows, which makes 1.1 * 30 * 12 = 396 the basis of the
  // score.
  int64_t shows = (std::min(Time::UnixSeconds(), week.end) - week.start) / kTicketSeconds;
  return MadeUpScore(player, "theater", 1.1 * level * double(shows));
}

int32_t PlaceInWeek(Player& player, int64_t weekNumber) {
  return PlaceBy(player, [&](Player& each) { return PopularityInWeek(each, weekNumber); });
}

RankingType popularityRanking(kPopularityRanking, [](Player& player) -> int64_t {
  return theater.IsRunning() ? PopularityInWeek(player, ThisWeek().number) : 0;
});

// Top-ups from before the run don't count: with a total of 500 at its start and 800 now, 300 are
// counted. IsStepDue reads this stored number, so it has to be refreshed before steps are tested.
void CountTopUp(Player& player, TheaterRun& run) {
  run.Record->TotalRecharge = int32_t(int64_t(player.data.TotalRechargeAmount) - run.TopUpBefore);
}

bool IsStepDue(const TalentTheaterData& record, const TotalRechargeData& step) {
  return !step.IsReceive &&
         record.TotalRecharge >= Lookup<AccumulatePayConfig>(step.ConfigId)->Value;
}

// Marks the steps that are due as received, and returns their rewards.
Items TakeTopUpRewards(Player& player, TheaterRun& run) {
  CountTopUp(player, run);
  Items rewards;
  for (auto& step : run.Record->TotalRechargeData) {
    if (!IsStepDue(*run.Record, *step)) continue;
    step->IsReceive = true;
    AddItems(rewards, ItemsOf(Lookup<AccumulatePayConfig>(step->ConfigId)->Rewards));
  }
  return rewards;
}

// The client has no rule of its own for this red point.
Reminder remindOfTopUp(EBadgeIDEnum::OpenServer_Genie_Recharge, [](Player& player) {
  // RequireTheater would refuse while the theater is closed, and a reminder has to answer false
  // instead.
  if (!theater.IsOpenTo(player)) return false;
  TheaterRun& run = RequireTheater(player);
  CountTopUp(player, run);
  return std::ranges::any_of(run.Record->TotalRechargeData,
                             [&](auto& step) { return IsStepDue(*run.Record, *step); });
});

bool IsTheaterTaskFinished(const TalentTaskData& task, const GamePlayerData& data) {
  return IsTaskFinished(task.Id, task.StartCounter, data);
}

// Takes the tickets out of the bag and out of what wasn't claimed. Returns how many there were.
int64_t TakeTickets(Player& player, Items& unclaimed) {
  int64_t tickets = player.Count(Props::TheatreTicket);
  Pay(player, {{Props::TheatreTicket, tickets}});
  // With 2 tickets in the bag and 3 unclaimed, the result is 5. The unclaimed entries are set to 0
  // here and erased after the loop, so the tickets can't be paid out a second time.
  for (auto& item : unclaimed)
    if (item.Id == Props::TheatreTicket) tickets += std::exchange(item.Count, 0);
  std::erase_if(unclaimed, [](auto& item) { return item.Count == 0; });
  return tickets;
}

Payout PayOutTheater(Player& player, TheaterRun& run) {
  // Without a record the player never entered this run, so there is nothing to pay.
  if (!run.Record) return {};
  // The place is asked for the week of the run, which may be over by now, and not for the current
  // week.
  int32_t place = PlaceInWeek(player, run.Week);
  Payout payout{.unclaimed = TakeTaskRewards(player, run.Record->Task, IsTheaterTaskFinished),
                .prizes = PrizeOfPlace(kPopularityRanking, place),
                .news = "The curtain has fallen on this week's shows."};
  AddItems(payout.unclaimed, TakeTopUpRewards(player, run));
  if (place > 0)
    payout.news =
        Join(payout.news, Sentence(" Your fairies played their way to place {0}.", place));
  // This has to follow the collecting of task and top-up rewards, because tickets among those are
  // exchanged too. Five leftover tickets become 2500 gold.
  if (int64_t tickets = TakeTickets(player, payout.unclaimed); tickets > 0) {
    AddItems(payout.unclaimed, {{Props::Gold, tickets * kGoldForATicket}});
    payout.news = Join(payout.news, " Your leftover tickets were exchanged for gold.");
  }
  return payout;
}

void BeginTheater(Player& player, TheaterRun& run) {
  // Week is carried over and the other fields start afresh. Day falls back to 0, which makes
  // RequireTheater draw the first offer right afterwards.
  run = {.Week = run.Week,
         .NextTicket = Time::UnixSeconds() + kTicketSeconds,
         .TopUpBefore = int64_t(player.data.TotalRechargeAmount),
         .Record = New<TalentTheaterData>()};
  run.Record->Task = BeginEventTasks<TalentTaskData>(player, theater.id);
  for (auto& row : RowsWith(&AccumulatePayConfig::ActivityId, Activity::TheaterTopUp))
    run.Record->TotalRechargeData.push_back(New<TotalRechargeData>(row->Id));
  Grant(player, {{Props::TheatreTicket, kFirstTickets}});
}

// The red points ask on their own, also just as the week ends. That is no error.
Command getGenieTheaterData("GetGenieTheaterData", [](Player& player) {
  if (!theater.IsOpenTo(player)) return New<TalentTheaterData>();
  TheaterRun& run = RequireTheater(player);
  // Settling first moves NextTicket into the future, so TicketsTime below is a countdown and not a
  // time that has passed.
  SettleTickets(player, run);
  CountTopUp(player, run);
  TalentTheaterData& record = *run.Record;
  record.TicketsTime = run.NextTicket - Time::UnixSeconds();
  record.RemainingTime = theater.Run().SecondsLeft();
  record.PackList = ListPackCounts<TalentPickData>(player, PackType::Theater);
  return run.Record;
});

Command getTheaterTaskReward("GetGenieTheaterTaskReward", [](Player& player) {
  auto& tasks = RequireTheater(player).Record->Task;
  GrantClaim(player, TakeTaskRewards(player, tasks, IsTheaterTaskFinished), "No task is finished");
});

Command getTheaterTopUp("GetGenieTotalRechargeData", [](Player& player) {
  // A closed theater answers 0 here, while claiming the rewards refuses.
  if (!theater.IsOpenTo(player)) return 0;
  TheaterRun& run = RequireTheater(player);
  CountTopUp(player, run);
  return run.Record->TotalRecharge;
});

Command getTheaterTopUpRewards("GetGenieTotalRechargeRewards", [](Player& player) {
  GrantClaim(player, TakeTopUpRewards(player, RequireTheater(player)), "No step is reached");
});

// Besides refusing the sale while the theater is closed, the check begins the run if the player
// has none yet.
PackStep sellTheaterPacks({PackType::Theater},
                          {.check = [](PackPurchase& sale) { RequireTheater(sale.player); }});

// Tasks and tickets count from the first login of the week, not from the first visit.
NewDay enterTheater([](Player& player) {
  if (theater.IsOpenTo(player)) RequireTheater(player);
});

Veteran veteransTheater([](Player& player) {
  // The count is cleared even if the theater is closed. It is set to 5 at the end because
  // RequireTheater may begin the run, which grants three tickets of its own.
  player.data.GameData->Asserts[Props::TheatreTicket] = 0;
  if (!theater.IsOpenTo(player)) return;
  TalentTheaterData& record = *RequireTheater(player).Record;
  record.Value = 180;
  for (auto& task : record.Task) task->StartCounter = 0;
  player.data.GameData->Asserts[Props::TheatreTicket] = 5;
});

}  // namespace

TheaterRun& RequireTheater(Player& player) {
  // The order matters: the refusal comes before a run is touched, and the record must exist before
  // the daily part writes to it.
  theater.Require(player);
  TheaterRun& run = theaterRuns.Of(player);
  if (!run.Record) BeginTheater(player, run);
  // The exchange stores today and compares the day that was stored before, so the renewal happens
  // once a day. It lets the fairies rest and replaces the offer even if shows were left in it.
  if (std::exchange(run.Day, Today().number) != Today().number) {
    run.Record->ShowedList = kEmpty;
    run.Record->ShowList = DrawShows();
  }
  return run;
}

void SettleTickets(Player& player, TheaterRun& run) {
  int64_t now = Time::UnixSeconds();
  // The next ticket is never more than one interval away, even if the clock has been set back.
  run.NextTicket = std::min(run.NextTicket, now + kTicketSeconds);
  if (int64_t overdue = now - run.NextTicket; overdue >= 0) {
    // A ticket that is due exactly now counts, hence the + 1. If NextTicket is 10000 and now is
    // 25000, then 15000 / 7200 + 1 = 3 tickets are granted and NextTicket becomes 31600. Moving it
    // by whole intervals keeps the time already waited for the following ticket.
    int64_t tickets = overdue / kTicketSeconds + 1;
    run.NextTicket += tickets * kTicketSeconds;
    Grant(player, {{Props::TheatreTicket, tickets}});
  }
  // Each call sets a timer, which does nothing if the ticket has been granted meanwhile.
  player.server.After(double(run.NextTicket - now), [&player, next = run.NextTicket] {
    if (!theater.IsOpenTo(player)) return;
    // The run is fetched again because a new one may have begun while the timer was waiting.
    // Settling from here sets the next timer, so the tickets keep coming without a request from
    // the client.
    TheaterRun& current = RequireTheater(player);
    if (current.NextTicket == next) SettleTickets(player, current);
  });
}

int32_t PlaceInTheater(Player& player) { return PlaceInWeek(player, ThisWeek().number); }

void AddPopularity(Player& player, int32_t popularity) {
  if (theater.IsOpenTo(player)) RequireTheater(player).Record->Value += popularity;
}

}  // namespace Sandbox
