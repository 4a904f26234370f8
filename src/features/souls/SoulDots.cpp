/*
 * Lights two red dots for the dragon soul, one while the player holds any SoulEmber and one while
 * they hold any SoulSpark, both only once the feature is unlocked. A change of either prop counts
 * them again.
 */
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "progress/redpoints/RedPointLogicBase.h"

namespace {

class DragonSoulLogic : public RedPointLogicBase {
 public:
  DragonSoulLogic() : RedPointLogicBase(Feature::DragonSouls) {}

 private:
  void Init() override {
    SetRedPointNum(RedPointConst::DragonSoul_Get,
                   IsUnlock() && GetPropsCount(Props::SoulEmber) > 0);
    SetRedPointNum(RedPointConst::DragonSoul_Upgrade,
                   IsUnlock() && GetPropsCount(Props::SoulSpark) > 0);
  }
  void InitEvents() override {
    AddPropsEvent(Props::SoulEmber, Recount());
    AddPropsEvent(Props::SoulSpark, Recount());
    AddUnlockEvent();
  }
};

RED_POINTS(DragonSoulLogic)

}  // namespace
