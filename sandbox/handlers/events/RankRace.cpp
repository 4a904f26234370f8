#include "records/Activities.h"
#include "records/EventTasks.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/handlers/events/EventTasks.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Rivals.h"

// For a week the players are ranked by the campaign level that they have cleared.
namespace Sandbox {
namespace {

constexpr int32_t kRacePrizes = 1;  // RandType
constexpr int32_t kFirstRaceLevel = 10001;
constexpr size_t kListedRacers = 100;

ScheduledActivity rankRace(Activity::RankRace, InSeasonWeeks({1}), {.level = 10});

struct RaceRun {
  int64_t Number = 0;
  List<Ptr<SevenDayActivityTaskItemData>> Tasks;  // none while the player isn't in the race
  // Rivals go on after the race, so the prize goes by where they last stood within it.
  Map<std::string, int64_t> RivalLevels;
  FIELDS(Number, Tasks, RivalLevels)
};

// Returns 0, which isn't ranked, before the first win.
int64_t ClearedLevelOf(Player& player) {
  int32_t next = player.data.GameData->AdventureLevelId;
  return next > kFirstRaceLevel ? next - 1 : 0;
}

Payout PayOutRace(Player& player, RaceRun& run) {
  if (run.Tasks.IsNone()) return {};
  int32_t place = PlaceBy(
      player, [&](Player& each) { return run.RivalLevels.Get(each.id, ClearedLevelOf(each)); });
  return {.unclaimed = TakeTaskRewards(player, run.Tasks, CanClaimEventTask),
          .prizes = PrizeOfPlace(kRacePrizes, place),
          .news = Sentence("The race is over. You finished in place {0}.", place)};
}

const PeriodRecord<RaceRun> races("RankRace", &RaceRun::Number, rankRace.Run, "Adventure Race",
                                  PayOutRace);

RaceRun& RequireRace(Player& player) {
  rankRace.Require(player);
  RaceRun& run = races.Of(player);
  if (run.Tasks.IsNone())
    run.Tasks = BeginEventTasks<SevenDayActivityTaskItemData>(player, rankRace.id);
  for (Player* rival : Rivals(player.server)) run.RivalLevels[rival->id] = ClearedLevelOf(*rival);
  return run;
}

AdventureLevelActivityRankData DescribeRace(Player& player, const RaceRun& run) {
  using Row = AdventureLevelActivityRankListData;
  Ranking ranking(player, ClearedLevelOf);
  auto rows = ranking.Rows<Row>(kListedRacers, [](Row& row, const Ranking::Place& place) {
    row.AdventureLevelId = int32_t(place.score);
  });
  return {ranking.own.index + 1, rankRace.Run().SecondsLeft(), rows, run.Tasks};
}

// The client also asks by itself, so a race that has just ended is empty and no error.
Command getRankMissionLevelData("GetRankMissionLevelData", [](Player& player) {
  if (!rankRace.IsOpenTo(player)) return AdventureLevelActivityRankData();
  return DescribeRace(player, RequireRace(player));
});

Command getRankMissionLevelTask("GetRankMissionLevelTask", [](Player& player) {
  RaceRun& run = RequireRace(player);
  GrantClaim(player, TakeTaskRewards(player, run.Tasks, CanClaimEventTask), "No task is finished");
  return DescribeRace(player, run);
});

NewDay enterRace([](Player& player) {
  if (rankRace.IsOpenTo(player)) RequireRace(player);
});

}  // namespace
}  // namespace Sandbox
