/*
 * Declares the window of the rank race and the event that carries the race data from a claim's
 * reply to its listeners.
 */
#pragma once

#include "engine/base/EventBus.h"
#include "features/events/EventTaskList.h"
#include "features/rankings/Leaderboard.h"
#include "features/rankings/PvPRewardListItem.h"
#include "ui/widgets/Countdown.h"

struct AdventureLevelActivityRankData;

namespace GameEventDef {

EVENT(EVENT_OPENSERVER_RANK_DATA_REFRESH, Ptr<AdventureLevelActivityRankData>)

}  // namespace GameEventDef

// The rank race through the campaign: its ranking, its prizes and its tasks.
class AdventureRankUIView : public UIView {
  COMPONENT(AdventureRankUIView, UIView)
 protected:
  void OnStart() override;

 private:
  // Takes one whole reply: ranking, tasks and remaining time.
  void ShowRace(const AdventureLevelActivityRankData& race);
  // An empty ranking does not replace one that is already on the board.
  void ShowRanking(const AdventureLevelActivityRankData& race);
  // Names no task, as the command claims for the whole list.
  void ClaimTasks();

  Element<Countdown> TimeText{this, "TimeText"};
  Element<Leaderboard> board{this, "board"};
  ListOf<PvPRewardListItem> prizes{this, "prizes"};
  Element<EventTaskList> tasks{this, "tasks"};
};

SCREEN(AdventureRankUI, .ScreenFillRate = 100)
