/*
 * Lights the dots on the two boss buttons while a fight is possible. Both classes set their dot in
 * Init and register in InitEvents what calls for a recount. The special boss also depends on the
 * clock, so DoUpdate compares its state with isCalling and runs Init on a change.
 */
#include "engine/base/Time.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"

using namespace GameEventDef;

namespace {

class CallDevilLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

// The special boss is there and can be fought.
class CallSpecialBossLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  void DoUpdate() override;
  void Reset() override;
  static bool IsBossWaiting();

  // The state last put on the dot.
  bool isCalling = false;
};

void CallDevilLogic::Init() {
  if (!IsUnlock(Feature::DevilHunt)) return;
  auto& player = Player();
  // The same two conditions that CallDevilsUIView::SummonBoss checks.
  SetRedPointNum(RedPointConst::CallDevil_Btn,
                 player.BossTodayCount < player.BossMaxDayCount && player.BossStorageCurCount > 0);
}

void CallDevilLogic::InitEvents() {
  AddGlobalEvent(EVENT_BOSS_UPDATE, Recount());
  // Init leaves early while the feature is locked, so unlocking has to trigger a count.
  AddUnlockEvent(Feature::DevilHunt, Recount());
}

void CallSpecialBossLogic::Init() {
  isCalling = IsBossWaiting();
  SetRedPointNum(RedPointConst::CallSpecialBoss_Btn, isCalling);
}

// No event tells that the boss has come or left.
void CallSpecialBossLogic::DoUpdate() {
  if (IsBossWaiting() != isCalling) Init();
}

void CallSpecialBossLogic::Reset() {
  RedPointLogicBase::Reset();
  // Forgets the old state, so that a boss still waiting counts as a change and the next DoUpdate
  // runs Init.
  isCalling = false;
}

bool CallSpecialBossLogic::IsBossWaiting() {
  auto& boss = DataManager::Instance().specialBossData;
  int64_t now = Time::UnixSeconds();
  // The end is excluded: with a window from 1000 to 1600 the boss waits at 1000 but no longer at
  // 1600.
  return boss && boss->ChallengeTimes >= 1 && now >= boss->StartTime && now < boss->EndTime;
}

void CallSpecialBossLogic::InitEvents() {
  AddGlobalEvent(EVENT_SPECIAL_BOSS_DATA_UPDATE, Recount());
}

RED_POINTS(CallDevilLogic)
RED_POINTS(CallSpecialBossLogic)

}  // namespace
