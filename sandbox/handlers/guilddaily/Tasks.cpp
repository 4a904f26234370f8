#include <algorithm>

#include "foundation/ConfigManager.h"
#include "foundation/config/Guild.h"
#include "foundation/config/Props.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Reminders.h"

// The tasks count what a member has forged today. The activity is what all members have
// contributed today, and each of them opens its boxes once.
namespace Sandbox {
namespace {

constexpr TaskTypeEnum kTaskKind = TaskTypeEnum::BuildEquipmentTimes;
constexpr int32_t kPointsOfTask = 30;

constexpr struct {
  int32_t goal, coins, item, count;
} kGuildTasks[] = {{5, 20, Props::MagicStone, 2},   {15, 20, Props::DragonHoney, 5},
                   {30, 30, Props::MagicStone, 3},  {60, 30, Props::DragonHoney, 10},
                   {100, 40, Props::MagicStone, 5}, {150, 60, Props::Gems, 20}};

struct GuildTaskDay {
  int64_t Day = 0;
  int32_t ForgedBefore = 0;
  // A claim takes all that is due, so the highest goal claimed tells which ones are.
  int32_t ClaimedGoal = 0, ClaimedActivity = 0;
  int32_t HeadStart = 0;  // pieces that the next day begins with
  FIELDS(Day, ForgedBefore, ClaimedGoal, ClaimedActivity, HeadStart)
};

GuildTaskDay& TaskDayOf(Player& player) {
  auto& day = player.Own<GuildTaskDay>("GuildTasks");
  if (int64_t today = Today().number; day.Day != today)
    day = {.Day = today, .ForgedBefore = ProgressOf(player, kTaskKind) - day.HeadStart};
  return day;
}

int32_t ActivityOf(const UnionData& guild) {
  int64_t points = 0;
  for (auto& member : guild.Members) points += member->TodayDonate;
  return int32_t(points);
}

List<Ptr<UnionTaskData>> TasksOf(Player& player) {
  GuildTaskDay& day = TaskDayOf(player);
  int32_t forged = ProgressOf(player, kTaskKind) - day.ForgedBefore;
  List<Ptr<UnionTaskData>> tasks = kEmpty;
  for (auto& row : kGuildTasks) {
    auto rewards = AsGuildRewards({{Props::GuildCoin, row.coins}, {row.item, row.count}});
    tasks.push_back(New<UnionTaskData>(int32_t(tasks.size()) + 1, int32_t(kTaskKind), forged,
                                       row.goal, row.goal <= day.ClaimedGoal, rewards));
  }
  return tasks;
}

List<Ptr<UnionActivityData>> BoxesOf(Player& player) {
  List<Ptr<UnionActivityData>> boxes = kEmpty;
  for (auto& row : ConfigManager::Instance().GetList<UnionDailyActivityConfig>()) {
    bool isClaimed = row->RequestActivity <= TaskDayOf(player).ClaimedActivity;
    boxes.push_back(
        New<UnionActivityData>(row->Id, row->RequestActivity, isClaimed,
                               AsGuildRewards(ItemsOf(row->PropsIds, row->PropsCount))));
  }
  return boxes;
}

List<Ptr<UnionTaskData>> DueTasks(Player& player) {
  auto tasks = TasksOf(player);
  std::erase_if(tasks.Edit(), [](auto& task) {
    return task->IsGetReward || task->CurrentValue < task->RequestValue;
  });
  return tasks;
}

List<Ptr<UnionActivityData>> DueBoxes(Player& player, const UnionData& guild) {
  auto boxes = BoxesOf(player);
  std::erase_if(boxes.Edit(), [&](auto& box) {
    return box->IsGetReward || ActivityOf(guild) < box->RequestActivity;
  });
  return boxes;
}

template <class Step>
Items GrantRewardsOf(Player& player, const List<Ptr<Step>>& due) {
  if (due.empty()) throw Refusal("There is nothing to claim");
  Items gains;
  for (auto& step : due)
    for (auto& reward : step->Rewards) AddItems(gains, {{reward->Id, reward->Count}});
  Grant(player, gains);
  return gains;
}

Command getTasks("GetUnionTaskList", [](Player& player) {
  auto guild = GuildAsSeenBy(player, *RequireGuild(player));
  guild->DailyActivity = ActivityOf(*guild);
  guild->Tasks = TasksOf(player);
  guild->Activities = BoxesOf(player);
  SendGuildReminders(player);
  return guild;
});

Command claimTasks("GetUnionTaskReward", [](Player& player) {
  auto guild = RequireGuild(player);
  auto due = DueTasks(player);
  Items gains = GrantRewardsOf(player, due);
  TaskDayOf(player).ClaimedGoal = due.back()->RequestValue;
  Contribute(*guild, player.id, kPointsOfTask * int32_t(due.size()));
  SendGuildReminders(player);
  return gains;
});

Command claimBoxes("GetUnionActivityReward", [](Player& player) {
  auto due = DueBoxes(player, *RequireGuild(player));
  Items gains = GrantRewardsOf(player, due);
  TaskDayOf(player).ClaimedActivity = due.back()->RequestActivity;
  SendGuildReminders(player);
  return gains;
});

GuildReminder remindOfTasks(EBadgeIDEnum::UNION_TASK_REWARD,
                            [](Player& player, UnionData&) { return !DueTasks(player).empty(); });
GuildReminder remindOfBoxes(EBadgeIDEnum::UNION_ACTIVITY_REWARD,
                            [](Player& player, UnionData& guild) {
                              return !DueBoxes(player, guild).empty();
                            });

NewDay beginTaskDay([](Player& player) { TaskDayOf(player); });

Veteran veteransTasks([](Player& player) {
  player.Own<GuildTaskDay>("GuildTasks") = {.HeadStart = 42};
});

}  // namespace
}  // namespace Sandbox
