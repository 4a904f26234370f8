/*
 * Recounts the red points of the rank screen from the player's record whenever the rank, the
 * experience or the level changes. Salary, tasks and the breakthrough each have their own point
 * and are counted independently.
 */
#include <algorithm>

#include "field/ranks/Ranks.h"
#include "foundation/GameEventDef.h"
#include "progress/Experience.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Common.h"
#include "records/Player.h"

using namespace GameEventDef;

namespace {

// The tasks of the rank, the breakthrough itself and the daily salary.
class BreakthroughLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

void BreakthroughLogic::Init() {
  auto& rank = Player().UpgradeTask;
  // Without a record or its tasks the points keep their last numbers.
  if (!rank || rank->Tasks.IsNone()) return;
  SetRedPointNum(RedPointConst::Tupo_REWARD, !rank->IsSalaryGet);

  auto claimable = std::ranges::count_if(rank->Tasks, [](auto& task) {
    // A task at 10 of 10 counts until it is claimed.
    return !task->IsDone && task->CurrentValue >= task->TaskRequestValue;
  });
  SetRedPointNum(RedPointConst::Tupo_Task, int32_t(claimable));

  // Lit when the rise could be started now: a higher rank exists, all tasks are claimed and the
  // bar is full.
  SetRedPointNum(RedPointConst::Tupo_Exp, !Ranks::IsHighest(*rank) && rank->AllCompleted() &&
                                              IsExpBarFull(*Player().GameData));
}

void BreakthroughLogic::InitEvents() {
  for (auto event : {EVENT_TITLE_MEN_CHANGED, EVENT_GAME_EXP, EVENT_GAME_LEVEL})
    AddGlobalEvent(event, Recount());
}

RED_POINTS(BreakthroughLogic)

}  // namespace
