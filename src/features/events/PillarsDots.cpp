/*
 * Decides when the dots for the climb's rewards and for its free gift are lit. Init clears both
 * when no climb is running, and otherwise asks for the packs, which settle the gift's dot. The
 * rewards' dot follows two events: a refreshed record can light or clear it, while a counter
 * update can only light it.
 */
#include <algorithm>

#include "data/PillarsClimbData.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Shop.h"

using namespace GameEventDef;

namespace {

// The caller supplies the progress for a row, so the same test serves the reported value and the
// live counters. A row with Value 10 counts from progress 10 onwards, until its reward is taken.
template <class Progress>
bool HasClimbReward(const CycleActivityForPlayer& climb, Progress progressOf) {
  auto& rows = ConfigManager::Instance().GetList<CycleActivityConfig>();
  return std::ranges::any_of(rows, [&](auto& row) {
    return row->Type == climb.Type && row->Value <= progressOf(*row) &&
           !PillarsClimbData::IsGetReward(row->Id);
  });
}

// The stages and the free gift of the pillars climb.
class PollarisClimbLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  void AskForGift();
};

void PollarisClimbLogic::Init() {
  Commands::GetCycleActivityData(ForThisPlayer<Ptr<CycleActivityForPlayer>>([this](auto& climb) {
    // Only the gift is asked for here; the rewards' dot of a running climb is left to the events.
    if (climb && climb->RemainTime > 0) return AskForGift();
    SetRedPointNum(RedPointConst::PillarsClimb_Reward, 0);
    SetRedPointNum(RedPointConst::PillarsClimb_Gift_Free, 0);
  }));
}

void PollarisClimbLogic::AskForGift() {
  static constexpr int32_t kFreeGift = 1301;
  Commands::GetCycleActivityPack(ForThisPlayer<List<Ptr<DailyRechargeItemData>>>([](auto& packs) {
    // The dot is lit only if the gift is among the packs and has not been taken; a missing gift
    // clears it.
    auto gift = FirstWith(&DailyRechargeItemData::Id, kFreeGift, packs);
    SetRedPointNum(RedPointConst::PillarsClimb_Gift_Free, gift && gift->Num == 0);
  }));
}

void PollarisClimbLogic::InitEvents() {
  // No push tells of the next pillar, and without its record the main screen has no entry for it.
  AddGlobalEvent(EVENT_ACTIVITY_DATA_REFRESH, Recount());
  AddGlobalEvent(EVENT_POLLARS_CLIMB_DATA_REFRESH, [] {
    auto& climb = Player().CycleActivityData;
    if (!climb || climb->RemainTime <= 0) return;
    auto reported = [&](const CycleActivityConfig&) { return climb->CurValue; };
    SetRedPointNum(RedPointConst::PillarsClimb_Reward, HasClimbReward(*climb, reported));
  });
  AddGlobalEvent(EVENT_COUNTER_UPDATE, [] {
    auto& climb = Player().CycleActivityData;
    auto counted = [](const CycleActivityConfig& row) {
      return PillarsClimbData::GetCompleteCount(row.TaskType);
    };
    // A counter that shows no reward leaves the dot as it is, since the record may already have
    // lit it.
    if (climb && HasClimbReward(*climb, counted))
      SetRedPointNum(RedPointConst::PillarsClimb_Reward, 1);
  });
}

RED_POINTS(PollarisClimbLogic)

}  // namespace
