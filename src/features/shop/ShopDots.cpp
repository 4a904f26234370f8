#include "foundation/config/Ids.h"
#include "progress/redpoints/RedPointLogicBase.h"

namespace {

// The shop's free packs.
class ShopLogic : public RedPointLogicBase {
  void Init() override {}
  void InitEvents() override;
};

void ShopLogic::InitEvents() {
  AddUnlockEvent(Feature::Shop, [] {
    SetRedPointNum(RedPointConst::Shop_Pack_Free, 1);
    SetRedPointNum(RedPointConst::Shop_Pack_FreeSelect, 1);
  });
}

RED_POINTS(ShopLogic)

}  // namespace
