/*
 * Fills the window of the rank race: the prizes are shown at once, while the ranking, the tasks
 * and the countdown wait for the server's reply. A claim sends one command, whose reply refreshes
 * the task list and is then raised as an event.
 */
#include "features/events/AdventureRankUIView.h"

#include "data/DataManager.h"
#include "foundation/config/Campaign.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "records/Player.h"

SCREEN_SOURCE(AdventureRankUI)

namespace {

constexpr int32_t kRacePrizes = 1;  // RandType
constexpr int32_t kFirstRaceLevel = 10001;

}  // namespace

void AdventureRankUIView::OnStart() {
  prizes.Show(RankPrizesOf(kRacePrizes));
  tasks->OnClaim = [this] { ClaimTasks(); };
  Asks(Commands::GetRankMissionLevelData, [this](const Ptr<AdventureLevelActivityRankData>& race) {
    if (race) ShowRace(*race);
  });
}

void AdventureRankUIView::ShowRace(const AdventureLevelActivityRankData& race) {
  ShowRanking(race);
  tasks->SetData(race.Task);
  TimeText->RunFor(race.RemainingTime);
}

void AdventureRankUIView::ShowRanking(const AdventureLevelActivityRankData& race) {
  // The server drops the ranking when the race ends, but the player still reads how it ended.
  if (race.RankList.IsNone() && board->HasRows()) return;
  board->Show(race.RankList, [](auto& row) {
    return LevelNumberOfId<AdventureLevelConfig>(row.AdventureLevelId);
  });
  // The level shown is the one before AdventureLevelId: at 10005 the row is that of 10004. At
  // 10001 there is none before it within the race, so the player's own entry has neither rank nor
  // level. SelfRankIndex is lowered by one, so 1 becomes 0.
  int32_t next = Player().GameData->AdventureLevelId;
  if (race.RankList.IsNone() || next <= kFirstRaceLevel) return board->ShowOwn(RankEntry::Own());
  board->ShowOwn(
      RankEntry::Own(race.SelfRankIndex - 1, LevelNumberOfId<AdventureLevelConfig>(next - 1)));
}

// The red point gets the reply also when the window has closed before it.
void AdventureRankUIView::ClaimTasks() {
  Commands::GetRankMissionLevelTask(
      [list = Ref<EventTaskList>(tasks.Get())](const Ptr<AdventureLevelActivityRankData>& race) {
        if (list && race) list->SetData(race->Task);
        // The reply is passed on as it came, so a listener has to allow for null.
        Events.Raise(GameEventDef::EVENT_OPENSERVER_RANK_DATA_REFRESH, race);
        RedPointSystem::Instance().SetRedPointNum(RedPointConst::OpenServer_Rank_Task, 0);
      });
}
