#include <algorithm>

#include "foundation/config/Shop.h"
#include "records/Passes.h"
#include "records/Shop.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/passes/Season.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Tables.h"

// Two ladders of rewards for star diamonds spent: in the season, and in the day.
namespace Sandbox {
namespace {

using Passes::kLadders;
using Passes::Ladder;

constexpr int32_t kShopLevel = 11;
ScheduledActivity seasonLadder(kLadders[0].activity, ThisSeason, {.level = kShopLevel});
ScheduledActivity dayLadder(kLadders[1].activity, ThisSeason, {.level = kShopLevel});

struct LadderRecord {
  int64_t Period = 0, Spent = 0;
  int32_t ClaimedUpTo = 0;  // the goal of the last claimed step
  int64_t GiftDay = 0;
  FIELDS(Period, Spent, ClaimedUpTo, GiftDay)
};

bool IsDayLadder(const Ladder& ladder) { return ladder.activity == dayLadder.id; }
const ScheduledActivity& ActivityOfLadder(const Ladder& ladder) {
  return IsDayLadder(ladder) ? dayLadder : seasonLadder;
}

// What was spent counts for so long.
Period PeriodOfLadder(const Ladder& ladder) { return IsDayLadder(ladder) ? Today() : ThisSeason(); }

const Ladder& RequireLadder(Player& player, int32_t type) {
  auto ladder = std::ranges::find(kLadders, type, &Ladder::type);
  if (ladder == std::end(kLadders)) throw Refusal("No such list");
  ActivityOfLadder(*ladder).Require(player);
  return *ladder;
}

std::vector<Ptr<AccumulatePayConfig>> StepsOfLadder(const Ladder& ladder) {
  return RowsWith(&AccumulatePayConfig::ActivityId, ladder.activity);
}

// Marks the steps that are due as claimed, and returns their rewards.
Items TakeLadderRewards(const Ladder& ladder, LadderRecord& record) {
  Items goods;
  for (auto& step : StepsOfLadder(ladder)) {
    if (step->Value <= record.ClaimedUpTo || step->Value > record.Spent) continue;
    record.ClaimedUpTo = step->Value;
    AddItems(goods, ItemsOf(step->Rewards));
  }
  return goods;
}

PeriodRecord<LadderRecord> RecordsOfLadder(const Ladder& ladder) {
  return {"Ladder" + std::to_string(ladder.type), &LadderRecord::Period,
          [&ladder] { return PeriodOfLadder(ladder); }, "Spending",
          [&ladder](Player&, LadderRecord& ended) {
            Payout payout{TakeLadderRewards(ladder, ended)};
            if (!IsDayLadder(ladder)) payout.news = kSeasonIsOver;
            return payout;
          }};
}
const PeriodRecord<LadderRecord> ladderRecords[] = {RecordsOfLadder(kLadders[0]),
                                                    RecordsOfLadder(kLadders[1])};

LadderRecord& RecordOfLadder(Player& player, const Ladder& ladder) {
  return ladderRecords[&ladder - kLadders].Of(player);
}

bool IsLadderGiftDue(Player& player, const Ladder& ladder) {
  return RecordOfLadder(player, ladder).GiftDay != Today().number;
}

StarDiamondsSpent climbLadders([](Player& player, int64_t price) {
  for (auto& ladder : kLadders) RecordOfLadder(player, ladder).Spent += price;
  RemindOfRewards(player);
});

Command getLadder("GetAccumulatePayData", [](Player& player, int32_t type) {
  auto& ladder = RequireLadder(player, type);
  auto& record = RecordOfLadder(player, ladder);
  AccumulatePayData reply{kEmpty, int32_t(PeriodOfLadder(ladder).SecondsLeft()),
                          int32_t(record.Spent), !IsLadderGiftDue(player, ladder)};
  for (auto& step : StepsOfLadder(ladder)) {
    auto state = New<PayRewardData>(step->Value <= record.ClaimedUpTo, step->Value > record.Spent);
    reply.List.push_back(New<PayData>(step->Id, state));
  }
  return reply;
});

Command claimLadder("ReceiveAccumulatePay", [](Player& player, int32_t type) {
  auto& ladder = RequireLadder(player, type);
  GrantClaim(player, TakeLadderRewards(ladder, RecordOfLadder(player, ladder)));
});

Command claimLadderGift("ReceiveAccumulatePayDaily", [](Player& player, int32_t type) {
  auto& ladder = RequireLadder(player, type);
  if (!IsLadderGiftDue(player, ladder)) throw Refusal("Come back tomorrow");
  RecordOfLadder(player, ladder).GiftDay = Today().number;
  GrantAndShow(player, ItemsOf(DailyGiftOf(ladder.gift)));
});

const auto ladderReminders = [] {
  std::vector<Reminder> reminders;
  for (auto& ladder : kLadders) {
    reminders.emplace_back(ladder.stepBadge, [&ladder](Player& player) {
      LadderRecord record = RecordOfLadder(player, ladder);
      return ActivityOfLadder(ladder).IsOpenTo(player) &&
             !TakeLadderRewards(ladder, record).empty();
    });
    reminders.emplace_back(ladder.giftBadge, [&ladder](Player& player) {
      return ActivityOfLadder(ladder).IsOpenTo(player) && IsLadderGiftDue(player, ladder);
    });
  }
  return reminders;
}();

Veteran spendThisSeason([](Player& player) {
  auto& record = RecordOfLadder(player, kLadders[0]);
  record.Spent = 250;
  record.ClaimedUpTo = 60;
});

}  // namespace
}  // namespace Sandbox
