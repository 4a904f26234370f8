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

// The special box comes in the third week of a season, with its daily tasks and the treasure bowl.
namespace Sandbox {
namespace {

constexpr int32_t kBoxLottery = 101, kTaskTypeOfFirstDay = 100;
constexpr int32_t kVideoOpensPerDay = 2, kSavedPerTask = 50;
constexpr size_t kGrandPrizeBox = 0;

ScheduledActivity specialBox(Activity::SpecialBox, InSeasonWeeks({3}), {.level = 22});

SpecialboxData& StoredBoxOf(Player& player) { return player.Own<SpecialboxData>("SpecialBox"); }

SpecialboxData& RequireBox(Player& player) {
  specialBox.Require(player);
  SpecialboxData& box = StoredBoxOf(player);
  Period run = specialBox.Run();
  if (box.StartTime != run.start) {
    box = {};
    box.RoleId = player.id;
    box.StartTime = run.start;
    box.Overtime = run.end;
    box.TaskedList = kEmpty;
    ResetPacks(player, PackType::TreasureBowl);
  }
  box.UnlockTaskDay = int32_t(Utils::GetDaysInterval(run.start));
  return box;
}

// The client asks at every login. Between the runs it gets a state that lights no red point.
Command getBox("GetCarouselActivityData", [](Player& player) {
  if (specialBox.IsOpenTo(player)) return RequireBox(player);
  SpecialboxData closed;
  closed.StartTime = specialBox.Run().end;
  closed.AdCount = kVideoOpensPerDay;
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

NewDay renewVideoOpens([](Player& player) { StoredBoxOf(player).AdCount = 0; });

CarouselUpdateData PushBowl(Player& player, const SpecialboxData& box) {
  CarouselUpdateData update{box.TreasureBowl, box.TreasureNum, {}};
  player.Push("UpdateCarouselData", update);
  return update;
}

// The bowl is sold once in a run, so it saves nothing after that.
Command claimBoxTasks("GetCarouselActivityTaskReward", [](Player& player) {
  SpecialboxData& box = RequireBox(player);
  List<int32_t> claimed;
  Items rewards;
  for (auto& row : ConfigManager::Instance().GetList<ActivityTaskConfig>()) {
    bool isOpen = row->ActivityId == specialBox.id &&
                  row->ActivityType - kTaskTypeOfFirstDay <= box.UnlockTaskDay;
    if (!isOpen || std::ranges::count(box.TaskedList, row->Id) > 0) continue;
    if (!IsTaskFinished(row->Id, 0, player.data)) continue;
    claimed.push_back(row->Id);
    box.TaskedList.push_back(row->Id);
    if (!box.TreasureBowl) box.TreasureNum += kSavedPerTask;
    AddItems(rewards, ItemsOf(row->PropsIds));
  }
  if (claimed.empty()) throw Refusal("No task is finished");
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
  SpecialboxData& box = StoredBoxOf(sale.player);
  box.TreasureBowl = box.TreasureReceive = true;
  box.TreasureNum = 0;
  PushBowl(sale.player, box);
}
PackStep sellBowl({PackType::TreasureBowl}, {.check = FillBowlWithSavings, .apply = EmptyBowl});

Veteran veteransKeys([](Player& player) { player.data.GameData->Asserts[Props::SpecialKey] = 24; });

}  // namespace
}  // namespace Sandbox
