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

Ptr<UpgradeTask> Rank() { return EditPlayer().UpgradeTask; }

// A promotion brings the new title's salary on the same day, another rise doesn't.
const OnSuccess upgradeGameLevelLimit(UpgradeGameLevelLimit, Rank, [](auto& left, int32_t) {
  auto rank = Rank();
  if (!rank) return;
  if (left && left->EndsWithPromotion()) rank->OfferSalaryAgain();
  AnnounceChange(&GamePlayerData::UpgradeTask);
});

const OnSuccess getDailySalary(GetMilitaryRankDailySalary, [] {
  if (auto& rank = EditPlayer().UpgradeTask) rank->IsSalaryGet = true;
  AnnounceChange(&GamePlayerData::UpgradeTask);
});

}  // namespace
}  // namespace Commands
