/*
 * Works out from the schedule, the time and the guild's standing which look the hub has and until
 * when, and what can be done meanwhile. HubStateAt first settles registration, rewards and the
 * times before and after the event, and leaves the rounds to StateOfRounds. CanJoinBattle and
 * DescribeNextBattle read the stored schedule and the clock themselves. StageStartAt takes both as
 * arguments, so that the hub can compare two moments.
 */
#include "features/kingdom/hub/HubState.h"

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "engine/base/Calendar.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Times.h"
#include "records/Player.h"

namespace GuildWar {
namespace {

using namespace DezariDozeror::DTO;
using Look = HubState::Look;

bool Holds(const Ptr<RangeTimestamp>& range, int64_t now) { return range && range->IsInRange(now); }
// A missing range starts and ends at 0, so it is neither running nor still ahead.
int64_t StartOf(const Ptr<RangeTimestamp>& range) { return range ? range->StartTimestamp : 0; }
int64_t EndOf(const Ptr<RangeTimestamp>& range) { return range ? range->EndTimestamp : 0; }

// The index counts from 0. Null stands for a round that isn't scheduled as well as for one without
// times.
Ptr<RoundTimeInfo> StagesOfRound(const Ptr<ScheduleDetails>& schedule, size_t index) {
  if (!schedule || index >= schedule->Rounds.size()) return nullptr;
  return schedule->Rounds[index]->RoundTimeInfo;
}

HubState Await(Look look, const ScheduleDetails& schedule, int64_t now) {
  NextStage next = NextStageAt(schedule, now);
  // If no battle is ahead, the deadline is the start of the rewards and the champions are awaited.
  return {look, next.start, !next.isBattle};
}

HubState StateOfRounds(const ScheduleDetails& schedule, int64_t now) {
  for (auto& round : schedule.Rounds) {
    auto& stages = round->RoundTimeInfo;
    if (!stages) continue;
    if (stages->IsStatistic(now)) return Await(Look::Counting, schedule, now);
    if (stages->IsGrouping(now)) return {Look::Grouping, StartOf(stages->StageBattle)};
    if (!stages->IsBattling(now)) continue;
    // A missing BattleTimestamp ends at 0 and lets the guild join.
    bool isOut = EndOf(round->BattleTimestamp) >= 1;
    if (isOut) return Await(Look::Eliminated, schedule, now);
    return {Look::Join, EndOf(stages->StageBattle)};
  }
  HubState next = Await(Look::Closed, schedule, now);
  // Without a later battle or a time for the rewards the start is 0, and there is nothing to count
  // down to.
  return next.deadline > now ? next : HubState();
}

// A server may draw the groups late in the first round's grouping.
bool AreGroupsAwaited(const ScheduleDetails& schedule, int64_t now) {
  // Until the first battle starts, a registered guild without a group still takes part. If there
  // are no rounds, no groups are awaited.
  auto first = schedule.Rounds.empty() ? nullptr : schedule.Rounds[0]->RoundTimeInfo;
  return first && now <= StartOf(first->StageBattle);
}

}  // namespace

HubState HubStateAt(const Ptr<ScheduleDetails>& schedule, bool hasGroup, bool isRegistered,
                    int64_t now) {
  if (!schedule) return {hasGroup ? Look::None : Look::NoGroup};
  if (Holds(schedule->RegisterTime, now))
    return {isRegistered ? Look::Registered : Look::NotRegistered, EndOf(schedule->RegisterTime)};
  int64_t end = EndOf(schedule->DistributeTime);
  if (Holds(schedule->DistributeTime, now)) return {Look::Rewards, end};
  if (now < StartOf(schedule->RegisterTime))
    return {Look::Announced, StartOf(schedule->RegisterTime)};
  // An end of 0 means that the time of the rewards is unknown, not that the event is over.
  if (end && now >= end) return {Look::Over};
  bool takesPart = hasGroup || (isRegistered && AreGroupsAwaited(*schedule, now));
  if (!takesPart) return {Look::NoGroup, end};
  // In the very second in which a stage starts the state is left open. The hub sees the same
  // change by StageStartAt and refreshes.
  return StageStartAt(schedule, now) == now ? HubState() : StateOfRounds(*schedule, now);
}

NextStage NextStageAt(const ScheduleDetails& schedule, int64_t now) {
  // The rounds must be listed in order of time. With battles at 100 and 200, the time 150 gives
  // 200, and 250 gives the start of the rewards.
  for (auto& round : schedule.Rounds)
    if (auto& stages = round->RoundTimeInfo; stages && StartOf(stages->StageBattle) > now)
      return {StartOf(stages->StageBattle), true};
  return {StartOf(schedule.DistributeTime)};
}

bool CanJoinBattle() {
  bool hasGroup = !TileUtil::MyGroupId().empty();
  // Registration may be passed as true, since it stands in for a group only until the first battle
  // starts.
  return HubStateAt(TileUtil::scheduleDetails(), hasGroup, true, TileUtil::GetUnixSecond()).look ==
         Look::Join;
}

std::string DescribeNextBattle() {
  if (Player().UnionId.empty()) return Localize("DezariDozeror/dk_mainevent_noti3");
  auto& schedule = TileUtil::scheduleDetails();
  int64_t now = TileUtil::GetUnixSecond(), end = schedule ? EndOf(schedule->DistributeTime) : 0;
  // Without a schedule the end is 0, so this also keeps null from being dereferenced below.
  if (now >= end) return Localize("DezariDozeror/dk_not_now");
  NextStage next = NextStageAt(*schedule, now);
  // The registered guilds aren't looked up here, so before the first battle a guild without a
  // group counts as taking part.
  bool takesPart = !TileUtil::MyGroupId().empty() || AreGroupsAwaited(*schedule, now);
  if (next.isBattle && takesPart)
    return Localize("DezariDozeror/dk_mainevent_noti5", MomentText(next.start));
  return Localize("DezariDozeror/dk_no_battle_left", MomentText(end));
}

std::string MomentText(int64_t time) {
  std::string clock = TileUtil::ConvertSecondsToTimestamp(time, "HH:mm");
  DateTime moment = TileUtil::UnixToLocal(time);
  if (moment.Days() == Calendar::Now().Days()) return clock;
  return Localize("DezariDozeror/dk_clock_on_day", clock, Utils::DayText(moment));
}

int64_t StageStartAt(const Ptr<ScheduleDetails>& schedule, int64_t now) {
  if (!schedule) return 0;
  std::vector<Ptr<RangeTimestamp>> stages{schedule->RegisterTime, schedule->DistributeTime};
  for (auto& round : schedule->Rounds)
    if (auto& times = round->RoundTimeInfo)
      stages.insert(stages.end(),
                    {times->StageGrouping, times->StageBattle, times->StageStatistic});
  // The start belongs to a stage and the end doesn't. If one ends at 200 and the next starts then,
  // 200 finds the later one. A missing range never matches.
  for (auto& stage : stages)
    if (StartOf(stage) <= now && now < EndOf(stage)) return StartOf(stage);
  return 0;
}

bool ArePredictionsShown(const Ptr<ScheduleDetails>& schedule, int64_t now) {
  auto second = StagesOfRound(schedule, 1);
  return second && second->StageStatistic && now > second->StageStatistic->EndTimestamp;
}

bool CanPredict(const Ptr<ScheduleDetails>& schedule, int64_t now) {
  auto third = StagesOfRound(schedule, 2);
  return third && third->IsGrouping(now);
}

bool ArePredictionsClosed(const Ptr<ScheduleDetails>& schedule, int64_t now) {
  auto third = StagesOfRound(schedule, 2);
  // A third round that is missing or has no grouping time counts as closed, the latter because its
  // end is 0.
  return !third || now >= EndOf(third->StageGrouping);
}

}  // namespace GuildWar
