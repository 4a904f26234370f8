#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Lookup.h"
#include "records/Player.h"

using namespace GameEventDef;

namespace {

constexpr int32_t kRowOfLevelZero = 10000;

// The forge can be upgraded, or its upgrade can be sped up.
class RingRedPointLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

void RingRedPointLogic::Init() {
  auto& player = Player();
  bool isUpgrading = player.GameData->BuildingDeviceUpgradeNeedTime != 0;
  int32_t rowId = kRowOfLevelZero + player.GameData->BuildingDeviceLevel;
  auto &row = Lookup<DragonChestLevelConfig>(rowId),
       &next = Lookup<DragonChestLevelConfig>(rowId + 1);
  SetRedPointNum(RedPointConst::Ring_Gold,
                 !isUpgrading && row && next && GetPropsCount(Props::Gold) >= row->CostGoldCount);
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

RED_POINTS(RingRedPointLogic, 1)

}  // namespace
