#include "sandbox/handlers/passes/Season.h"

#include <algorithm>

#include "foundation/config/Activities.h"
#include "foundation/config/Shop.h"
#include "records/Passes.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/passes/Tracks.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Tables.h"

// The tasks and the packs of the season pass.
namespace Sandbox {
namespace {

constexpr int32_t kPassTaskType = 6;    // their ActivityType
constexpr int32_t kSeasonStar = 10130;  // each is a level of the pass

struct SeasonRecord {
  int64_t Season = 0;
  Map<TaskTypeEnum, int64_t> Deeds = {};
  Map<int32_t, bool> ClaimedTasks = {};
  int64_t GiftDay = 0;  // on which the free gift was last taken
  int32_t PackGiftsClaimed = 0;
  int64_t EndStars = 0;  // for a season that goes on after its end
  FIELDS(Season, Deeds, ClaimedTasks, GiftDay, PackGiftsClaimed, EndStars)
};

Payout PayOutSeason(Player& player, SeasonRecord& season);
const PeriodRecord<SeasonRecord> seasons("SeasonPass", &SeasonRecord::Season, ThisSeason,
                                         "Season Pass", PayOutSeason, {PackType::SeasonPack});

SeasonRecord& SeasonOf(Player& player) {
  SeasonRecord& season = seasons.Of(player);
  if (int64_t stars = std::exchange(season.EndStars, 0))
    Grant(player, {{kSeasonStar, stars - player.Count(kSeasonStar)}});
  return season;
}

std::vector<Ptr<ActivityTaskConfig>> PassTasks() {
  return RowsWith(&ActivityTaskConfig::ActivityType, kPassTaskType);
}

bool IsPassTaskDue(const SeasonRecord& season, const ActivityTaskConfig& task) {
  return !season.ClaimedTasks.Get(task.Id) &&
         season.Deeds.Get(task.TaskType) >= task.TaskRequestValue;
}

Items TakePassTaskRewards(SeasonRecord& season) {
  Items goods;
  for (auto& task : PassTasks()) {
    if (!IsPassTaskDue(season, *task)) continue;
    season.ClaimedTasks[task->Id] = true;
    AddItems(goods, ItemsOf(task->PropsIds));
  }
  return goods;
}

Items TakePackGifts(Player& player, SeasonRecord& season) {
  auto gifts = Passes::PackGifts();
  int64_t bought = std::ssize(BoughtPacks(player, PackType::SeasonPack));
  Items goods;
  for (int32_t& next = season.PackGiftsClaimed;
       next < std::ssize(gifts) && gifts[size_t(next)].packs <= bought; ++next)
    AddItems(goods, ItemsOf(gifts[size_t(next)].reward));
  return goods;
}

// The level track ends first, because it counts the season's stars.
Payout PayOutSeason(Player& player, SeasonRecord& season) {
  EndLevelTrack(player);
  Payout payout{.unclaimed = TakePackGifts(player, season), .news = kSeasonIsOver};
  Pay(player, {{kSeasonStar, player.Count(kSeasonStar)}});
  return payout;
}

Progressed countPassDeeds([](Player& player, TaskTypeEnum type, int64_t count) {
  auto tasks = PassTasks();
  std::erase_if(tasks, [type](auto& task) { return task->TaskType != type; });
  if (tasks.empty()) return;
  int64_t done = SeasonOf(player).Deeds[type] += count;
  auto isJustFinished = [&](auto& task) {
    return done - count < task->TaskRequestValue && task->TaskRequestValue <= done;
  };
  if (std::ranges::any_of(tasks, isJustFinished)) RemindOfRewards(player);
});

Command getPassTasks("GetWarOrderTask", [](Player& player) {
  auto& season = SeasonOf(player);
  WarOrderTaskData reply{kEmpty, HasBoughtLevelTrack(player), int32_t(ThisSeason().SecondsLeft())};
  for (auto& task : PassTasks()) {
    auto done =
        int32_t(std::min<int64_t>(season.Deeds.Get(task->TaskType), task->TaskRequestValue));
    reply.List.push_back(
        New<WarOrderTaskItemData>(task->Id, done, season.ClaimedTasks.Get(task->Id)));
    reply.DoneNum += done == task->TaskRequestValue;
  }
  return reply;
});

Command claimPassTasks("ReceiveWarOrderTask", [](Player& player) {
  GrantClaim(player, TakePassTaskRewards(SeasonOf(player)));
  RemindOfRewards(player);
});

bool IsDailyPassGiftDue(Player& player) { return SeasonOf(player).GiftDay != Today().number; }

// `Level` is the number of packs for the next gift, and 0 after the last.
WarOrderGiftPackData DescribePassPacks(Player& player) {
  size_t claimed = size_t(SeasonOf(player).PackGiftsClaimed);
  List<int32_t> bought = BoughtPacks(player, PackType::SeasonPack);
  auto gifts = Passes::PackGifts();
  return {bought, int32_t(bought.size()), int32_t(ThisSeason().SecondsLeft()),
          !IsDailyPassGiftDue(player), claimed < gifts.size() ? gifts[claimed].packs : 0};
}

bool IsPackGiftDue(Player& player) {
  auto packs = DescribePassPacks(player);
  return packs.Level > 0 && packs.Value >= packs.Level;
}

Command getPassPacks("GetWarOrderGiftPack", DescribePassPacks);

Command claimDailyPassGift("ReceiveWarOrderDaily", [](Player& player) {
  if (!IsDailyPassGiftDue(player)) throw Refusal("Come back tomorrow");
  SeasonOf(player).GiftDay = Today().number;
  GrantAndShow(player, ItemsOf(DailyGiftOf(GlobalSetting::SeasonDailyGift)));
});

Command claimPackGifts("ReceiveWarOrderGiftPack", [](Player& player) {
  GrantClaim(player, TakePackGifts(player, SeasonOf(player)));
});

PackStep passPacks({PackType::SeasonPack},
                   {.apply = [](const PackPurchase& sale) { RemindOfRewards(sale.player); }});

Reminder remindOfPassTasks(EBadgeIDEnum::WARORDER_TASK, [](Player& player) {
  return std::ranges::any_of(PassTasks(),
                             [&](auto& task) { return IsPassTaskDue(SeasonOf(player), *task); });
});
Reminder remindOfDailyPassGift(EBadgeIDEnum::WARORDER_GIFT_DAILY, IsDailyPassGiftDue);
Reminder remindOfPackGift(EBadgeIDEnum::WARORDER_GIFT_REWARD, IsPackGiftDue);

Veteran playPass([](Player& player) {
  auto& season = SeasonOf(player);
  season.Deeds = {
      {TaskTypeEnum::KillMonsterTimes, 1985},   {TaskTypeEnum::SellEquipmentTimes, 2400},
      {TaskTypeEnum::AdventureEnterTimes, 24},  {TaskTypeEnum::GenieCatchTimes, 6},
      {TaskTypeEnum::GenieUpgradeTimes, 21},    {TaskTypeEnum::PvPTimes, 9},
      {TaskTypeEnum::BuildEquipmentTimes, 2450}};
  Items goods = TakePassTaskRewards(season);
  std::erase_if(goods, [](auto& item) { return item.Id != kSeasonStar; });
  Grant(player, goods);
  season.Deeds[TaskTypeEnum::TalentGetTimes] = 42;
});

}  // namespace

int32_t PassLevelOf(Player& player) {
  SeasonOf(player);
  return int32_t(player.Count(kSeasonStar));
}

int32_t EndPassTasks(Player& player, Items& rewards) {
  SeasonRecord& season = seasons.Stored(player);
  season.EndStars = player.Count(kSeasonStar);
  for (auto& item : TakePassTaskRewards(season)) {
    if (item.Id == kSeasonStar)
      season.EndStars += item.Count;
    else
      AddItems(rewards, {item});
  }
  return int32_t(season.EndStars);
}

}  // namespace Sandbox
