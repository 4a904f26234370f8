/*
 * Lights the dot for the tasks of the adventure ranking. The last ranking received is kept in
 * data, and level changes, counter updates and new rankings all lead to Count, which judges the
 * tasks from it.
 */
#include <algorithm>

#include "features/events/AdventureRankUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/ActivityTasks.h"
#include "progress/redpoints/EventDotsLogic.h"
#include "records/Activities.h"
#include "records/Player.h"

using namespace GameEventDef;

namespace {

// The tasks of a new server's adventure ranking.
class OpenServerRankLogic : public EventDotsLogic {
 public:
  OpenServerRankLogic();

 private:
  void InitEvents() override;
  void Reset() override;
  void Ask() override;
  void Count();

  Ptr<AdventureLevelActivityRankData> data;
};

OpenServerRankLogic::OpenServerRankLogic()
    : EventDotsLogic(Activity::RankRace, {RedPointConst::OpenServer_Rank_Task}) {}

void OpenServerRankLogic::InitEvents() {
  EventDotsLogic::InitEvents();
  AddGlobalEvent(EVENT_ADVANCED_LEVEL_CHANGE, [this] { Count(); });
  AddGlobalEvent(EVENT_COUNTER_UPDATE, [this] { Count(); });
  AddGlobalEvent(EVENT_OPENSERVER_RANK_DATA_REFRESH,
                 [this](const Ptr<AdventureLevelActivityRankData>& ranking) {
                   // An event without a ranking is a request to refresh, so the ranking already
                   // held is not overwritten.
                   if (!ranking) return Refresh();
                   data = ranking;
                   Count();
                 });
}

void OpenServerRankLogic::Reset() {
  // Without a ranking Count does nothing, so no task of the old data can light the dot before a
  // new reply.
  RedPointLogicBase::Reset();
  data = nullptr;
}

void OpenServerRankLogic::Ask() {
  // Counts what is already held at once, then again when the reply has replaced it.
  Count();
  auto onRanking = ForThisPlayer<Ptr<AdventureLevelActivityRankData>>([this](auto& ranking) {
    data = ranking;
    Count();
  });
  Commands::GetRankMissionLevelData(onRanking);
}

void OpenServerRankLogic::Count() {
  // Returning here leaves the dot as it was; it does not clear it. The test for data has to
  // precede the reads through it.
  if (!IsOpen() || !data || data->RemainingTime <= 0 || data->Task.IsNone()) return;
  SetRedPointNum(RedPointConst::OpenServer_Rank_Task,
                 std::ranges::any_of(data->Task, ActivityTasks::checkTask));
}

RED_POINTS(OpenServerRankLogic)

}  // namespace
