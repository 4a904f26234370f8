#include "features/kingdom/hub/HubState.h"

#include "data/TileUtil.h"
#include "foundation/utils/Localize.h"

namespace GuildWar {
namespace {

using namespace DezariDozeror::DTO;
using Look = HubState::Look;

bool Holds(const Ptr<RangeTimestamp>& range, int64_t now) { return range && range->IsInRange(now); }
int64_t StartOf(const Ptr<RangeTimestamp>& range) { return range ? range->StartTimestamp : 0; }
int64_t EndOf(const Ptr<RangeTimestamp>& range) { return range ? range->EndTimestamp : 0; }

Ptr<RoundTimeInfo> StagesOfRound(const Ptr<ScheduleDetails>& schedule, size_t index) {
  if (!schedule || index >= schedule->Rounds.size()) return nullptr;
  return schedule->Rounds[index]->RoundTimeInfo;
}

HubState Await(Look look, const ScheduleDetails& schedule, int64_t now) {
  NextStage next = NextStageAt(schedule, now);
  return {look, next.start, !next.isBattle};
}

HubState StateOfRounds(const ScheduleDetails& schedule, int64_t now) {
  for (auto& round : schedule.Rounds) {
    auto& stages = round->RoundTimeInfo;
    if (!stages) continue;
    if (stages->IsStatistic(now)) return Await(Look::Counting, schedule, now);
    if (stages->IsGrouping(now)) return {Look::Grouping, StartOf(stages->StageBattle)};
    if (!stages->IsBattling(now)) continue;
    bool isOut = EndOf(round->BattleTimestamp) >= 1;
    if (isOut) return Await(Look::Eliminated, schedule, now);
    return {Look::Join, EndOf(stages->StageBattle)};
  }
  return {};
}

}  // namespace

HubState HubStateAt(const Ptr<ScheduleDetails>& schedule, bool hasGroup, bool isRegistered,
                    int64_t now) {
  if (!schedule) return {hasGroup ? Look::None : Look::NoGroup};
  if (Holds(schedule->RegisterTime, now))
    return {isRegistered ? Look::Registered : Look::NotRegistered, EndOf(schedule->RegisterTime)};
  int64_t end = EndOf(schedule->DistributeTime);
  if (Holds(schedule->DistributeTime, now)) return {Look::Rewards, end};
  if (!hasGroup) return {Look::NoGroup, end};
  return StateOfRounds(*schedule, now);
}

NextStage NextStageAt(const ScheduleDetails& schedule, int64_t now) {
  for (auto& round : schedule.Rounds)
    if (auto& stages = round->RoundTimeInfo; stages && StartOf(stages->StageBattle) > now)
      return {StartOf(stages->StageBattle), true};
  return {StartOf(schedule.DistributeTime)};
}

bool CanJoinBattle() {
  bool hasGroup = !TileUtil::MyGroupId().empty();
  return HubStateAt(TileUtil::scheduleDetails(), hasGroup, true, TileUtil::GetUnixSecond()).look ==
         Look::Join;
}

std::string DescribeNextBattle() {
  auto& schedule = TileUtil::scheduleDetails();
  if (!schedule) return Localize("DezariDozeror/dk_not_now");
  int64_t now = TileUtil::GetUnixSecond();
  NextStage next = NextStageAt(*schedule, now);
  bool takesPart = !TileUtil::MyGroupId().empty() || Holds(schedule->RegisterTime, now);
  bool isInThisEvent = next.isBattle && takesPart;
  int64_t start = isInThisEvent ? next.start : EndOf(schedule->DistributeTime);
  return Localize(
      isInThisEvent ? "DezariDozeror/dk_mainevent_noti5" : "DezariDozeror/dk_next_event",
      TileUtil::ConvertSecondsToTimestamp(start, "HH:mm"));
}

int64_t StageStartAt(const Ptr<ScheduleDetails>& schedule, int64_t now) {
  if (!schedule) return 0;
  std::vector<Ptr<RangeTimestamp>> stages{schedule->RegisterTime, schedule->DistributeTime};
  for (auto& round : schedule->Rounds)
    if (auto& times = round->RoundTimeInfo)
      stages.insert(stages.end(),
                    {times->StageGrouping, times->StageBattle, times->StageStatistic});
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

}  // namespace GuildWar
