#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "progress/Experience.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"

using namespace GameEventDef;

namespace {

// The forge can be upgraded, or its upgrade can be sped up.
class RingRedPointLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

void RingRedPointLogic::Init() {
  auto& player = Player();
  bool isUpgrading = player.GameData->BuildingDeviceUpgradeNeedTime != 0;
  auto price = ForgeUpgradePrice(*player.GameData);
  SetRedPointNum(RedPointConst::Ring_Gold, price && GetPropsCount(Props::Gold) >= *price);
  SetRedPointNum(RedPointConst::Ring_Accelrate, isUpgrading && GetPropsCount(Props::Hourglass) > 0);
  SetRedPointNum(RedPointConst::Ring_UnionAssitance,
                 isUpgrading && player.AssistanceTime <= 0 && !player.UnionId.empty());
}

void RingRedPointLogic::InitEvents() {
  AddPropsEvent(Props::Gold, Recount());
  AddPropsEvent(Props::Hourglass, Recount());
  for (auto event : {EVENT_RING_UNION_ASSITANCE, EVENT_CHEST_LEVEL_UP, EVENT_UNION_JOIN_SUCCESS,
                     EVENT_UNION_EXIST})
    AddGlobalEvent(event, Recount());
}

RED_POINTS(RingRedPointLogic)

}  // namespace
