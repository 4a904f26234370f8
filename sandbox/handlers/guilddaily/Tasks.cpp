/*
 * Works out the tasks and activity boxes anew on each request from a small daily record: the
 * forging count at its start and the highest goals claimed. TasksOf and BoxesOf build the full
 * lists, and DueTasks and DueBoxes keep what can be claimed. Claims grant the rewards and raise
 * the marks. TakeRewardsDue collects what is still unclaimed for the payouts at the end of a day
 * or a membership.
 */
#include <algorithm>

#include "foundation/ConfigManager.h"
#include "foundation/config/Guild.h"
#include "foundation/config/Props.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Reminders.h"

// The tasks count what a member has forged today. The activity is what all members have
// contributed today, and each of them opens its boxes once.
namespace Sandbox {
namespace {

constexpr TaskTypeEnum kTaskKind = TaskTypeEnum::BuildEquipmentTimes;
constexpr int32_t kPointsOfTask = 30;

// Goals must rise from row to row, since a claim marks the last due goal and all goals up to it
// count as claimed.
constexpr struct {
  int32_t goal, coins, item, count;
} kGuildTasks[] = {{5, 20, Props::MagicStone, 2},   {15, 20, Props::DragonHoney, 5},
                   {30, 30, Props::MagicStone, 3},  {60, 30, Props::DragonHoney, 10},
                   {100, 40, Props::MagicStone, 5}, {150, 60, Props::Gems, 20}};

struct GuildTaskDay {
  static constexpr int32_t kNotCounted = -1;

  // A fresh record holds kNotCounted until TaskDayOf puts in the count the day starts from.
  int64_t Day = 0;
  int32_t ForgedBefore = kNotCounted;
  // A claim takes all that is due, so the highest goal claimed tells which ones are.
  int32_t ClaimedGoal = 0, ClaimedActivity = 0;
  FIELDS(Day, ForgedBefore, ClaimedGoal, ClaimedActivity)
};

// The pieces that the next day begins with.
struct HeadStart {
  int32_t Pieces = 0;
  FIELDS(Pieces)
};

List<Ptr<UnionTaskData>> TasksOf(Player& player, const GuildTaskDay& day) {
  // Progress is a running total, so the day's part is a difference. A total of 240 with 200 before
  // makes 40, which meets the goals 5, 15 and 30 but not 60.
  int32_t forged = ProgressOf(player, kTaskKind) - day.ForgedBefore;
  List<Ptr<UnionTaskData>> tasks = kEmpty;
  for (auto& row : kGuildTasks) {
    auto rewards = AsGuildRewards({{Props::GuildCoin, row.coins}, {row.item, row.count}});
    tasks.push_back(New<UnionTaskData>(int32_t(tasks.size()) + 1, int32_t(kTaskKind), forged,
                                       row.goal, row.goal <= day.ClaimedGoal, rewards));
  }
  return tasks;
}

List<Ptr<UnionActivityData>> BoxesOf(const GuildTaskDay& day) {
  List<Ptr<UnionActivityData>> boxes = kEmpty;
  // Here too the rows must come in rising order of RequestActivity, as the last due box becomes
  // the mark.
  for (auto& row : ConfigManager::Instance().GetList<UnionDailyActivityConfig>()) {
    bool isClaimed = row->RequestActivity <= day.ClaimedActivity;
    boxes.push_back(
        New<UnionActivityData>(row->Id, row->RequestActivity, isClaimed,
                               AsGuildRewards(ItemsOf(row->PropsIds, row->PropsCount))));
  }
  return boxes;
}

List<Ptr<UnionTaskData>> DueTasks(Player& player, const GuildTaskDay& day) {
  auto tasks = TasksOf(player, day);
  std::erase_if(tasks.Edit(), [](auto& task) {
    return task->IsGetReward || task->CurrentValue < task->RequestValue;
  });
  return tasks;
}

List<Ptr<UnionActivityData>> DueBoxes(Player& player, const UnionData& guild,
                                      const GuildTaskDay& day) {
  // Asks for the record's own day and not for today, so that a past day is paid by its own
  // activity.
  int64_t activity = ContributedOn(player.server, guild, day.Day);
  auto boxes = BoxesOf(day);
  std::erase_if(boxes.Edit(),
                [&](auto& box) { return box->IsGetReward || activity < box->RequestActivity; });
  return boxes;
}

template <class Step>
Items RewardsOfSteps(const List<Ptr<Step>>& steps) {
  Items rewards;
  for (auto& step : steps)
    for (auto& reward : step->Rewards) AddItems(rewards, {{reward->Id, reward->Count}});
  return rewards;
}

constexpr const char* kTasksTitle = "Alliance Tasks";

// Marks all that could be claimed as claimed, and returns it.
Items TakeRewardsDue(Player& player, const UnionData& guild, GuildTaskDay& day) {
  auto tasks = DueTasks(player, day);
  auto boxes = DueBoxes(player, guild, day);
  // Both lists are complete before the marks move, as a raised mark would turn their entries into
  // claimed ones.
  if (!tasks.empty()) day.ClaimedGoal = tasks.back()->RequestValue;
  if (!boxes.empty()) day.ClaimedActivity = boxes.back()->RequestActivity;
  Items due = RewardsOfSteps(tasks);
  AddItems(due, RewardsOfSteps(boxes));
  return due;
}

Payout PayOutTaskDay(Player& player, GuildTaskDay& day) {
  auto guild = GuildOf(player);
  // Whoever joined after the recorded day was over had no part in it and gets nothing.
  if (!guild || guild->FindMember(player.id)->JoinTime >= TimeOnDay(day.Day + 1, 0, 0)) return {};
  return {TakeRewardsDue(player, *guild, day)};
}

const PeriodRecord<GuildTaskDay> taskDays("GuildTasks", &GuildTaskDay::Day, Today, kTasksTitle,
                                          PayOutTaskDay);

GuildTaskDay& TaskDayOf(Player& player) {
  GuildTaskDay& day = taskDays.Of(player);
  // The first call on a new record fixes the starting count. A head start lowers it, once: with a
  // total of 500 and 42 pieces it becomes 458, so 42 already count as forged.
  if (day.ForgedBefore == day.kNotCounted) {
    int32_t& headStart = player.Own<HeadStart>("GuildTaskHeadStart").Pieces;
    day.ForgedBefore = ProgressOf(player, kTaskKind) - std::exchange(headStart, 0);
  }
  return day;
}

LeavingPayout payLeaver(kTasksTitle, [](Player& player, UnionData& guild) {
  return TakeRewardsDue(player, guild, TaskDayOf(player));
});

template <class Step>
Items GrantRewardsOf(Player& player, const List<Ptr<Step>>& due) {
  // Callers rely on this refusal: after it, `due` has a last element to take the new mark from.
  if (due.empty()) throw Refusal("There is nothing to claim");
  Items gains = RewardsOfSteps(due);
  Grant(player, gains);
  return gains;
}

Command getTasks("GetUnionTaskList", [](Player& player) {
  auto guild = GuildAsSeenBy(player, *RequireGuild(player));
  GuildTaskDay& day = TaskDayOf(player);
  guild->DailyActivity = int32_t(ContributedOn(player.server, *guild, day.Day));
  guild->Tasks = TasksOf(player, day);
  guild->Activities = BoxesOf(day);
  SendGuildReminders(player);
  return guild;
});

Command claimTasks("GetUnionTaskReward", [](Player& player) {
  auto guild = RequireGuild(player);
  auto due = DueTasks(player, TaskDayOf(player));
  Items gains = GrantRewardsOf(player, due);
  TaskDayOf(player).ClaimedGoal = due.back()->RequestValue;
  // Each task claimed adds 30 points, so three at once add 90. This raises the guild's activity
  // and may make boxes due, which is why the reminders follow.
  Contribute(*guild, player.id, kPointsOfTask * int32_t(due.size()));
  SendGuildReminders(player);
  return gains;
});

Command claimBoxes("GetUnionActivityReward", [](Player& player) {
  auto due = DueBoxes(player, *RequireGuild(player), TaskDayOf(player));
  Items gains = GrantRewardsOf(player, due);
  TaskDayOf(player).ClaimedActivity = due.back()->RequestActivity;
  SendGuildReminders(player);
  return gains;
});

GuildReminder remindOfTasks(EBadgeIDEnum::UNION_TASK_REWARD, [](Player& player, UnionData&) {
  return !DueTasks(player, TaskDayOf(player)).empty();
});
GuildReminder remindOfBoxes(EBadgeIDEnum::UNION_ACTIVITY_REWARD,
                            [](Player& player, UnionData& guild) {
                              return !DueBoxes(player, guild, TaskDayOf(player)).empty();
                            });

// Fixes the starting count as the day begins. Otherwise pieces forged before the first look at the
// tasks wouldn't count.
NewDay beginTaskDay([](Player& player) { TaskDayOf(player); });

Veteran veteransTasks([](Player& player) {
  // Clearing the record brings back kNotCounted, so the next TaskDayOf takes up the head start.
  // Its 42 pieces meet the goals 5, 15 and 30 and leave 18 to go for 60.
  taskDays.Stored(player) = {};
  player.Own<HeadStart>("GuildTaskHeadStart").Pieces = 42;
});

}  // namespace
}  // namespace Sandbox
