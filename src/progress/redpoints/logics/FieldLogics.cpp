/*
 * Keeps the red points of the forge, the breakthrough and the two kinds of boss call, all worked
 * out from records already loaded. Events and prop changes trigger the recounts. The special boss
 * also depends on the clock, so its logic compares the present state with the last one it showed
 * at each update.
 */
#include "progress/redpoints/logics/FieldLogics.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "progress/Experience.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"

using namespace GameEventDef;

namespace {

constexpr int32_t kRowOfLevelZero = 10000;

}  // namespace

void RingRedPointLogic::Init() {
  auto& player = Player();
  bool isUpgrading = player.GameData->BuildingDeviceUpgradeNeedTime != 0;
  // Rows are numbered from 10000, so level 3 reads row 10003. If the row is missing, the gold dot
  // goes out.
  auto& row =
      Lookup<DragonChestLevelConfig>(kRowOfLevelZero + player.GameData->BuildingDeviceLevel);
  SetRedPointNum(RedPointConst::Ring_Gold,
                 !isUpgrading && row && GetPropsCount(Props::Gold) >= row->CostGoldCount);
  SetRedPointNum(RedPointConst::Ring_Accelrate, isUpgrading && GetPropsCount(Props::Hourglass) > 0);
  if (isUpgrading)
    SetRedPointNum(RedPointConst::Ring_UnionAssitance,
                   player.AssistanceTime <= 0 && !player.UnionId.empty());
}

void RingRedPointLogic::InitEvents() {
  AddPropsEvent(Props::Gold, Recount());
  AddPropsEvent(Props::Hourglass, Recount());
  AddGlobalEvent(EVENT_RING_UNION_ASSITANCE, Recount());
}

void BreakthroughLogic::Init() {
  auto& rank = Player().UpgradeTask;
  // Without tasks the dots of this logic keep their last state.
  if (!rank || rank->Tasks.IsNone()) return;
  if (auto& row = Lookup<LevelTaskConfig>(rank->LevelTaskId); row && row->JieDuan == 1)
    SetRedPointNum(RedPointConst::Tupo_REWARD, !rank->IsSalaryGet);

  // Counts tasks that have reached their goal but are not yet marked done, and the dot shows that
  // number. A task at 5 of 5 counts, one at 4 of 5 does not.
  auto claimable = std::ranges::count_if(rank->Tasks, [](auto& task) {
    return !task->IsDone && task->CurrentValue >= task->TaskRequestValue;
  });
  SetRedPointNum(RedPointConst::Tupo_Task, int32_t(claimable));

  SetRedPointNum(RedPointConst::Tupo_Exp, rank->AllCompleted() && IsExpBarFull(*Player().GameData));
}

void BreakthroughLogic::InitEvents() {
  for (auto event : {EVENT_TITLE_MEN_CHANGED, EVENT_GAME_EXP, EVENT_GAME_LEVEL})
    AddGlobalEvent(event, Recount());
}

void CallDevilLogic::Init() {
  if (!IsUnlock(Feature::DevilHunt)) return;
  auto& player = Player();
  SetRedPointNum(RedPointConst::CallDevil_Btn,
                 player.BossTodayCount < player.BossMaxDayCount && player.BossStorageCurCount > 0);
}

void CallDevilLogic::InitEvents() {
  AddGlobalEvent(EVENT_BOSS_UPDATE, Recount());
  AddUnlockEvent(Feature::DevilHunt, Recount());
}

void CallSpecialBossLogic::Init() {
  // Remembers what the dot shows, so that DoUpdate recounts only when the answer changes.
  isCalling = IsBossWaiting();
  SetRedPointNum(RedPointConst::CallSpecialBoss_Btn, isCalling);
}

// No event tells that the boss has come or left.
void CallSpecialBossLogic::DoUpdate() {
  if (IsBossWaiting() != isCalling) Init();
}

void CallSpecialBossLogic::Reset() {
  RedPointLogicBase::Reset();
  // With this back at false, the next update that finds a boss waiting lights the dot again.
  isCalling = false;
}

bool CallSpecialBossLogic::IsBossWaiting() {
  auto& boss = DataManager::Instance().specialBossData;
  int64_t now = Time::UnixSeconds();
  // The start belongs to the window and the end does not: from 100 to 200, the boss waits at 100
  // and is gone at 200.
  return boss && boss->ChallengeTimes >= 1 && now >= boss->StartTime && now < boss->EndTime;
}

void CallSpecialBossLogic::InitEvents() {
  AddGlobalEvent(EVENT_SPECIAL_BOSS_DATA_UPDATE, Recount());
}
