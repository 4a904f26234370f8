#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"
#include "records/growth/MagicCircle.h"

using namespace GameEventDef;

namespace {

class MagicCircleLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

void MagicCircleLogic::Init() {
  auto& circle = Player().MagicCircle;
  if (!IsUnlock(Feature::Circles) || !circle) return;
  bool isDue = circle->IsBreakthroughDue();
  bool canBreak = GetPropsCount(Props::BreakthroughStone) >= circle->BreakthroughNeedCount;
  int64_t missing = int64_t(circle->UpgradeAllCount) - circle->UpgradeUseCount;
  SetRedPointNum(RedPointConst::RoleInfo_MagicCircle_Breakthrough,
                 isDue && canBreak && !circle->IsAtLastLevel());
  SetRedPointNum(RedPointConst::RoleInfo_MagicCircle_Upgrade,
                 !isDue && GetPropsCount(Props::MagicStone) >= missing);
}

void MagicCircleLogic::InitEvents() {
  AddPropsEvent(Props::MagicStone, Recount());
  AddPropsEvent(Props::BreakthroughStone, Recount());
  AddGlobalEvent(GameEventDef::EVENT_MAGIC_CIRCLE_UPDATE, Recount());
  AddUnlockEvent(Feature::Circles, Recount());
}

RED_POINTS(MagicCircleLogic)

}  // namespace
