#include "foundation/config/Activities.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "records/Activities.h"
#include "records/EventTasks.h"
#include "records/Lookup.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/events/EventTasks.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Tables.h"

namespace Sandbox {
namespace {

constexpr int32_t kTrialStore = 30;  // ShopType
constexpr int32_t kPaidInStarDiamonds = 1;

ScheduledActivity trial(Activity::Trial, InSeasonWeeks({1}), {.level = 10});

struct TrialRun {
  int64_t Number = 0;
  SevenDayActivityData Record;
  FIELDS(Number, Record)
};

SevenDayActivityData BeginTrial(Player& player) {
  SevenDayActivityData record;
  record.RoleId = player.id;
  record.Task = BeginEventTasks<SevenDayActivityTaskItemData>(player, trial.id);
  for (auto& row : RowsWith(&ShopConfig::ShopType, kTrialStore)) record.Exchanges[row->Id] = 0;
  // Saves of earlier releases still count what was bought in the last run.
  ResetPacks(player, PackType::Trial);
  return record;
}

// Each token from a task is also a point.
Items TakeTrialTaskRewards(Player& player, SevenDayActivityData& record) {
  Items rewards = TakeTaskRewards(player, record.Task, CanClaimEventTask);
  for (auto& item : rewards)
    if (item.Id == Props::FestivalToken) record.TargetProgress += int32_t(item.Count);
  return rewards;
}

Items TakeTrialTargets(SevenDayActivityData& record) {
  Items rewards;
  for (auto& row : ConfigManager::Instance().GetList<TrialTargetConfig>()) {
    if (!CanClaimTrialTarget(*row, record.TargetProgress, record.TargetReward)) continue;
    record.TargetReward[row->Id] = true;
    rewards.push_back({row->PropId, row->PropsCount});
  }
  return rewards;
}

Payout PayOutTrial(Player& player, TrialRun& run) {
  Payout payout{.unclaimed = TakeTrialTaskRewards(player, run.Record),
                .news = "The trial is over."};
  AddItems(payout.unclaimed, TakeTrialTargets(run.Record));
  return payout;
}

const PeriodRecord<TrialRun> trialRuns("Trial", &TrialRun::Number, trial.Run, "Hero's Trial",
                                       PayOutTrial, {PackType::Trial});

// Returns the player's record, brought up to date.
SevenDayActivityData& RequireTrial(Player& player) {
  trial.Require(player);
  SevenDayActivityData& record = trialRuns.Of(player).Record;
  if (record.RoleId.empty()) record = BeginTrial(player);
  record.RemainingTime = trial.Run().SecondsLeft();
  for (auto& row : PacksOfType(PackType::Trial))
    record.GiftPackBuy[row->Id] = TimesBought(player, *row);
  return record;
}

// The client also asks by itself, so a trial that has just ended is empty and no error.
Command getServerOpenTrial("GetServerOpenTrial", [](Player& player) {
  return trial.IsOpenTo(player) ? RequireTrial(player) : SevenDayActivityData();
});

Command getTrialTaskReward("GetServerOpenTrialTaskReward", [](Player& player) {
  auto& record = RequireTrial(player);
  GrantClaim(player, TakeTrialTaskRewards(player, record), "No task is finished");
  return record;
});

Command getTrialTargetReward("GetTrialTargetReward", [](Player& player) {
  auto& record = RequireTrial(player);
  GrantClaim(player, TakeTrialTargets(record), "No target has been reached");
  return record;
});

Command exchangeInTrial("GetServerOpenTrialExchange",
                        [](Player& player, int32_t id, int32_t count) {
                          int32_t* exchanged = RequireTrial(player).Exchanges.Find(id);
                          auto row = Lookup<ShopConfig>(id);
                          if (!exchanged || !row) throw Refusal("The trial doesn't offer this");
                          if (count < 1) throw Refusal("Invalid count");
                          if (count > row->LimitCount - *exchanged) throw Refusal("Sold out");
                          Pay(player, {{row->BuyCostId, int64_t(row->BuyCostCount) * count}});
                          *exchanged += count;
                          GrantAndShow(player, {{row->AssetId, int64_t(row->AssetCount) * count}});
                        });

// The trial is required first, because a new run resets the limits.
Command buyTrialPack("BuyServerOpenTrialGiftPack", [](Player& player, int32_t id, int32_t coin) {
  if (!RequireTrial(player).GiftPackBuy.contains(id)) throw Refusal("No such pack");
  if (coin != kPaidInStarDiamonds) throw Refusal("Packs cost star diamonds");
  SellPack(player, *Lookup<RechargeConfig>(id), {});
});
PackStep sellTrialPacks({PackType::Trial},
                        {.check = [](PackPurchase& sale) { RequireTrial(sale.player); }});

// Tasks count from the first login of the week, not from the first visit.
NewDay beginTrial([](Player& player) {
  if (trial.IsOpenTo(player)) RequireTrial(player);
});

}  // namespace
}  // namespace Sandbox
