#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Field.h"
#include "records/Common.h"
#include "records/Player.h"

namespace Commands {
namespace {

const OnSuccess getUpgradeTaskReward(GetUpgradeTaskReward, [](int32_t taskId) {
  auto& rank = Player().UpgradeTask;
  if (!rank) return;
  for (auto& task : rank->Tasks)
    if (task && task->TaskId == taskId) task->IsDone = true;
});

// No push carries the stage, which is the number of the rank that was pushed.
const OnSuccess upgradeGameLevelLimit(UpgradeGameLevelLimit, [](int32_t) {
  constexpr int32_t kRankOfStageZero = 20000;
  if (auto& rank = Player().UpgradeTask)
    Player().GameData->Stage = rank->LevelTaskId - kRankOfStageZero;
});

const OnSuccess getDailySalary(GetMilitaryRankDailySalary, [] {
  if (auto& rank = Player().UpgradeTask) rank->IsSalaryGet = true;
  Events.Raise(GameEventDef::EVENT_TITLE_MEN_CHANGED);
});

}  // namespace
}  // namespace Commands
