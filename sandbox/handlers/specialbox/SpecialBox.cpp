#include <algorithm>
#include <numeric>

#include "engine/base/Time.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Times.h"
#include "records/Activities.h"
#include "records/EventTasks.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/events/Lottery.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Chance.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Tables.h"

// The special box comes in the third week of a season, with its daily tasks and the treasure bowl.
namespace Sandbox {
namespace {

constexpr int32_t kBoxLottery = 101, kTaskTypeOfFirstDay = 100, kLastTaskDay = 6;
constexpr int32_t kVideoOpensPerDay = 2, kSavedPerTask = 50;
constexpr size_t kGrandPrizeBox = 0;

ScheduledActivity specialBox(Activity::SpecialBox, InSeasonWeeks({3}), {.level = 22});

// The tasks of the event's first days that are finished and not yet claimed.
std::vector<Ptr<ActivityTaskConfig>> DueBoxTasks(const Player& player, const SpecialboxData& box,
                                                 int32_t lastDay) {
  auto tasks = RowsWith(&ActivityTaskConfig::ActivityId, specialBox.id);
  std::erase_if(tasks, [&](auto& row) {
    return row->ActivityType - kTaskTypeOfFirstDay > lastDay ||
           std::ranges::count(box.TaskedList, row->Id) > 0 ||
           !IsBoxTaskFinished(row->Id, box, player.data);
  });
  return tasks;
}

Payout PayOutBox(Player& player, SpecialboxData& box) {
  Payout payout{.news = "The Special Box has closed."};
  if (box.RoleId.empty()) return payout;
  for (auto& task : DueBoxTasks(player, box, kLastTaskDay)) {
    box.TaskedList.push_back(task->Id);
    AddItems(payout.unclaimed, ItemsOf(task->PropsIds));
  }
  return payout;
}

const PeriodRecord<SpecialboxData> boxRuns(
    "SpecialBox", &SpecialboxData::StartTime,
    [] {
      Period run = specialBox.Run();
      return Period{run.start, run.start, run.end};  // the client has no other number for a run
    },
    "Special Box", PayOutBox, {PackType::TreasureBowl});

void BeginBox(Player& player, SpecialboxData& box) {
  box.RoleId = player.id;
  box.TaskedList = kEmpty;
  for (auto& row : RowsWith(&ActivityTaskConfig::ActivityId, specialBox.id))
    box.StartCounters[row->TaskType] = player.data.Counter.Get(row->TaskType);
  // Saves of earlier releases still count what was bought in the last run.
  ResetPacks(player, PackType::TreasureBowl);
}

SpecialboxData& RequireBox(Player& player) {
  specialBox.Require(player);
  SpecialboxData& box = boxRuns.Of(player);
  if (box.RoleId.empty()) BeginBox(player, box);
  box.Overtime = specialBox.Run().end;
  box.UnlockTaskDay = int32_t(Utils::GetDaysInterval(box.StartTime));
  return box;
}

// The client asks at every login, also between the runs.
Command getBox("GetCarouselActivityData", [](Player& player) {
  if (specialBox.IsOpenTo(player)) return RequireBox(player);
  SpecialboxData closed;
  closed.StartTime = specialBox.Run().end;
  return closed;
});

AssertUpdate PrizeInBox(size_t index) {
  auto& lottery = *Lookup<LuckyConfig>(kBoxLottery);
  return {lottery.LotteryItem[index], lottery.ItemCount[index]};
}

AssertUpdate DrawBoxPrize() {
  auto& chances = Lookup<LuckyConfig>(kBoxLottery)->ItemProbability;
  std::vector<size_t> boxes(chances.size());
  std::iota(boxes.begin(), boxes.end(), 0);
  return PrizeInBox(DrawByChance(boxes, [&](size_t index) { return chances[index]; }));
}

// The grand prize stands first, because the client's light stops on the first prize.
Command openBox("GetCarouselActivityRewards", [](Player& player, int32_t count) {
  SpecialboxData& box = RequireBox(player);
  if (count != 1 && count != 10) throw Refusal("Open the box once or ten times");
  PayForDraws(player, *Lookup<LuckyConfig>(kBoxLottery), count);
  AssertUpdate grandPrize = PrizeInBox(kGrandPrizeBox);
  Items prizes;
  for (int32_t i = 0; i < count; ++i)
    prizes.push_back(++box.Num % GlobalNumber(GlobalSetting::BoxOpensPerGrandPrize) == 0
                         ? grandPrize
                         : DrawBoxPrize());
  std::ranges::stable_partition(prizes, [&](auto& prize) { return prize.Id == grandPrize.Id; });
  Grant(player, prizes);
  return prizes;
});

Command openBoxByVideo("GetCarouselActivityRewardsByAd", [](Player& player) {
  UseQuota(RequireBox(player).AdCount, kVideoOpensPerDay, "No free opens are left today");
  Items prizes{DrawBoxPrize()};
  Grant(player, prizes);
  return prizes;
});

// Tasks count from the first login of the week, not from the first visit.
NewDay beginBoxDay([](Player& player) {
  boxRuns.Of(player).AdCount = 0;
  if (specialBox.IsOpenTo(player)) RequireBox(player);
});

CarouselUpdateData PushBowl(Player& player, const SpecialboxData& box) {
  CarouselUpdateData update{box.TreasureBowl, box.TreasureNum, {}};
  player.Push("UpdateCarouselData", update);
  return update;
}

// The bowl is sold once in a run, so it saves nothing after that.
Command claimBoxTasks("GetCarouselActivityTaskReward", [](Player& player) {
  SpecialboxData& box = RequireBox(player);
  auto due = DueBoxTasks(player, box, box.UnlockTaskDay);
  if (due.empty()) throw Refusal("No task is finished");
  List<int32_t> claimed;
  Items rewards;
  for (auto& task : due) {
    claimed.push_back(task->Id);
    box.TaskedList.push_back(task->Id);
    if (!box.TreasureBowl) box.TreasureNum += kSavedPerTask;
    AddItems(rewards, ItemsOf(task->PropsIds));
  }
  GrantAndShow(player, rewards);
  CarouselUpdateData update = PushBowl(player, box);
  update.NewTaskedList = claimed;
  return update;
});

void FillBowlWithSavings(PackPurchase& sale) {
  SpecialboxData& box = RequireBox(sale.player);
  if (box.TreasureNum < GlobalNumber(GlobalSetting::LeastBowlSavings))
    throw Refusal("Save more gems first");
  sale.goods = {{Props::Gems, box.TreasureNum}};
}

void EmptyBowl(const PackPurchase& sale) {
  SpecialboxData& box = RequireBox(sale.player);
  box.TreasureBowl = box.TreasureReceive = true;
  box.TreasureNum = 0;
  PushBowl(sale.player, box);
}
PackStep sellBowl({PackType::TreasureBowl}, {.check = FillBowlWithSavings, .apply = EmptyBowl});

Veteran veteransKeys([](Player& player) { player.data.GameData->Asserts[Props::SpecialKey] = 24; });

}  // namespace
}  // namespace Sandbox
