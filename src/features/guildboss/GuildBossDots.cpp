#include <algorithm>

#include "engine/base/Time.h"
#include "engine/scene/Routine.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Guild.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/guild/GuildBoss.h"

using namespace GameEventDef;

namespace {

class UnionBossLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  void Reset() override;
  void AskForGift();
  Routine AskAtNextChange(int64_t seconds);
  static void ClearCounts();

  RoutineHandle waiting;
};

void UnionBossLogic::Init() {
  if (Player().UnionId.empty()) return ClearCounts();
  Commands::GetUnionBossData(ForThisPlayer<Ptr<UnionBossData>>([this](auto& boss) {
    if (boss && boss->RemainTime > 0) AskForGift();
  }));
}

void UnionBossLogic::AskForGift() {
  constexpr int32_t kFreeGift = 1201;
  auto onPacks = ForThisPlayer<Ptr<DailyRechargeData>>([](auto& packs) {
    auto isFree = [](auto& pack) { return pack->Id == kFreeGift && pack->Num == 0; };
    SetRedPointNum(RedPointConst::Union_Boss_Gift,
                   packs && std::ranges::any_of(packs->List, isFree));
  });
  Commands::GetDailyPurchase(PackType::GuildBoss, onPacks);
}

// No push tells that the boss has come or left.
Routine UnionBossLogic::AskAtNextChange(int64_t seconds) {
  int64_t change = Time::UnixSeconds() + seconds;
  while (Time::UnixSeconds() < change) co_await NextFrame();
  ClearCounts();
  Init();
}

void UnionBossLogic::InitEvents() {
  AddGlobalEvent(EVENT_UNION_JOIN_SUCCESS, Recount());
  AddGlobalEvent(EVENT_UNION_BOSS_DATA_REFRESH, [this](const Ptr<UnionBossData>& boss) {
    waiting.Stop();
    if (!boss) return ClearCounts();
    bool isUp = boss->RemainTime > 0;
    int64_t seconds = isUp ? boss->RemainTime : boss->NextOpenTime;
    if (seconds > 0) waiting = Routines::Start(nullptr, AskAtNextChange(seconds));
    if (!isUp) return ClearCounts();
    SetRedPointNum(RedPointConst::Union_Boss_Challenge, boss->ChallengeTimes > 0);
  });
  AddGlobalEvent(EVENT_UNION_EXIST, [this] {
    Reset();
    ClearCounts();
    using enum RedPointConst;
    for (auto point :
         {Union_Applies, Union_Assistance, Union_Store, Union_Shop_Auction, Union_Shop_Buy,
          Union_Task_Reward, Union_Task_Finished, Union_Challenge_Inspiring,
          Union_Challenge_FightBtn, Union_Challenge_Reward_Personal, Union_Challenge_Reward_Union})
      SetRedPointNum(point, 0);
  });
}

void UnionBossLogic::Reset() {
  RedPointLogicBase::Reset();
  waiting.Stop();
}

void UnionBossLogic::ClearCounts() {
  SetRedPointNum(RedPointConst::Union_Boss_Challenge, 0);
  SetRedPointNum(RedPointConst::Union_Boss_Gift, 0);
}

RED_POINTS(UnionBossLogic)

}  // namespace
