/*
 * Holds the rules by which the guild's daily screens and red points judge and order records. The
 * sorting functions share SortedBy, which returns a new vector and leaves the source list in its
 * order. The Mark functions, in contrast, change the records themselves, using the same tests that
 * decide what can be claimed.
 */
#include "features/guilddaily/GuildDailyRules.h"

#include <algorithm>
#include <tuple>

#include "progress/quests/TaskManager.h"
#include "records/Lookup.h"

namespace GuildDaily {
namespace {

template <class Record, class Key>
std::vector<Ptr<Record>> SortedBy(const List<Ptr<Record>>& records, Key keyOf) {
  std::vector<Ptr<Record>> sorted(records.begin(), records.end());
  // Stable, so records with equal keys keep their order from the source.
  std::ranges::stable_sort(sorted, {}, [&](const Ptr<Record>& each) { return keyOf(*each); });
  return sorted;
}

}  // namespace

std::string TaskText(const UnionTaskData& task) {
  auto handler = TaskManager::Instance().GetTaskHandler(TaskTypeEnum(task.TaskType));
  if (!handler) return "";
  // GetTaskDesc takes no arguments, so the requested value has to be put into the handler first.
  handler->TaskRequestValue = task.RequestValue;
  return handler->GetTaskDesc();
}

bool CanClaimTask(const Ptr<UnionTaskData>& task) {
  return !task->IsGetReward && task->CurrentValue >= task->RequestValue;
}

bool IsStepDue(const UnionActivityData& step, int32_t activity) {
  return !step.IsGetReward && step.RequestActivity <= activity;
}

void MarkTasksClaimed(const UnionData& guild) {
  // The guild is const, but its tasks are reached through pointers, so the change shows wherever
  // these records are shared.
  for (auto& task : guild.Tasks)
    if (CanClaimTask(task)) task->IsGetReward = true;
}

void MarkStepsClaimed(const UnionData& guild) {
  for (auto& step : guild.Activities)
    if (IsStepDue(*step, guild.DailyActivity)) step->IsGetReward = true;
}

std::vector<Ptr<UnionTaskData>> SortedTasks(const List<Ptr<UnionTaskData>>& tasks) {
  return SortedBy(tasks, [](auto& task) { return std::tuple(task.IsGetReward, task.Id); });
}

std::vector<Ptr<UnionActivityData>> SortedSteps(const List<Ptr<UnionActivityData>>& steps) {
  auto sorted = SortedBy(steps, [](auto& step) { return step.RequestActivity; });
  // The minimum keeps resize from padding a shorter list with null pointers.
  sorted.resize(std::min(sorted.size(), kActivitySteps));
  return sorted;
}

RequestState StateOf(const UnionAssistanceItemData& request) {
  // Tested first, so a request that the player has helped counts as assisted even when it is full.
  if (request.IsAssist) return RequestState::Assisted;
  return request.CurTime >= request.MaxTime ? RequestState::Full : RequestState::Open;
}

std::vector<Ptr<UnionAssistanceItemData>> SortedRequests(
    const List<Ptr<UnionAssistanceItemData>>& requests) {
  return SortedBy(requests, [](auto& each) { return std::tuple(StateOf(each), each.RoleId); });
}

size_t TraderMood(const UnionAuctionData& sale) {
  constexpr int32_t kLowPrice = 100;
  // With an original price of 1000, 501 gives 0, 500 gives 1 and 99 gives 2. The half is tested
  // first, so 80 of 150 still gives 0.
  if (sale.CurrentPrice > sale.OriginPrice / 2) return 0;
  return sale.CurrentPrice >= kLowPrice ? 1 : 2;
}

std::vector<Ptr<UnionBoatTraderRecord>> SortedBargains(const UnionAuctionData& sale) {
  return SortedBy(sale.Records,
                  [](auto& record) { return std::tuple(-int64_t(record.Reduce), record.RoleId); });
}

std::vector<Ptr<UnionMembersData>> MembersYetToBargain(const List<Ptr<UnionMembersData>>& members,
                                                       const UnionAuctionData& sale) {
  auto waiting = SortedBy(members, [](auto& member) {
    // Times of 0 or less stand for being online. Members with 0, 500 and 900 come out as 0, 900,
    // 500.
    int64_t seen = std::max<int64_t>(member.LastOnlineTime, 0);
    return std::tuple(seen > 0, -seen, member.RoleId);
  });
  std::erase_if(waiting, [&](auto& member) {
    return bool(FirstWith(&UnionBoatTraderRecord::RoleId, member->RoleId, sale.Records));
  });
  return waiting;
}

}  // namespace GuildDaily
