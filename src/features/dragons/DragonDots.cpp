#include "features/ads/AdsController.h"
#include "features/dragons/DragonBag.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"

using namespace GameEventDef;

namespace {

Ptr<DragonDetail> FindBattleDragon() {
  auto& owned = Player().DragonData;
  return owned ? owned->Deployed() : nullptr;
}

// The dragon in battle can grow or be paired, and dragons can be caught.
class DragonValleyLogic : public RedPointLogicBase {
  void Init() override { CountAll(); }
  void InitEvents() override;
  static void CountAll();
  static void CountUpgrade();
  static void CountBond();
};

void DragonValleyLogic::InitEvents() {
  for (auto event : {EVENT_DRAGON_MAIN_VIEW_REFRESH, EVENT_DRAGON_MAIN_WATCH_AD,
                     EVENT_AD_TIMES_FRESH, EVENT_DRAGON_BATTLE_CHANE})
    AddGlobalEvent(event, CountAll);
  AddPropsEvent(Props::DragonHoney, CountUpgrade);
  AddUnlockEvent(Feature::DragonPartners, CountBond);
}

void DragonValleyLogic::CountAll() {
  if (!IsUnlock(Feature::Dragons)) return;
  CountUpgrade();
  CountBond();
  auto& owned = Player().DragonData;
  auto dragon = FindBattleDragon();
  SetRedPointNum(RedPointConst::Territory_Dragon_Valley_Eat,
                 dragon && owned->SuggestsStarUp(*dragon));
  SetRedPointNum(RedPointConst::Territory_Dragon_Catch_AD,
                 dragon && CountVideosLeft(Player().DragonAdTimes, owned->AdRefreshTimes) > 0);
  if (dragon) SetRedPointNum(RedPointConst::Territory_Dragon_Catch_Wish, owned->WishDragon < 1);
}

void DragonValleyLogic::CountUpgrade() {
  if (IsUnlock(Feature::Dragons))
    SetRedPointNum(RedPointConst::Territory_Dragon_Valley_Upgrade, Dragons::SuggestsAnyUpgrade());
}

void DragonValleyLogic::CountBond() {
  SetRedPointNum(RedPointConst::Territory_Dragon_Valley_Bond, Dragons::SuggestsPartner());
}

RED_POINTS(DragonValleyLogic)

}  // namespace
