#include "data/Editing.h"
#include "data/StateChanges.h"
#include "net/commands/Field.h"
#include "records/Common.h"
#include "records/Player.h"

namespace Commands {
namespace {

const OnSuccess getUpgradeTaskReward(GetUpgradeTaskReward, [](int32_t taskId) {
  auto& rank = EditPlayer().UpgradeTask;
  if (!rank) return;
  for (auto& task : rank->Tasks)
    if (task && task->TaskId == taskId) task->IsDone = true;
  AnnounceChange(&GamePlayerData::UpgradeTask);
});

const OnSuccess upgradeGameLevelLimit(UpgradeGameLevelLimit, [](int32_t) {
  auto& rank = EditPlayer().UpgradeTask;
  if (!rank) return;
  rank->OfferSalaryAgain();
  AnnounceChange(&GamePlayerData::UpgradeTask);
});

const OnSuccess getDailySalary(GetMilitaryRankDailySalary, [] {
  if (auto& rank = EditPlayer().UpgradeTask) rank->IsSalaryGet = true;
  AnnounceChange(&GamePlayerData::UpgradeTask);
});

}  // namespace
}  // namespace Commands
