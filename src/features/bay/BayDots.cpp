#include "data/ResCollectionManager.h"
#include "features/bay/BayCommon.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/Bay.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"
#include "records/modes/BayRules.h"

using namespace GameEventDef;

namespace {

// Sailors are idle, or another one can be hired.
class TerritoryBayLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  void LoadBay();
  static void CountHire();
};

void TerritoryBayLogic::Init() {
  auto bay = ResCollectionManager::GetSelfResCollectionData();
  if (!bay) return LoadBay();
  if (!IsUnlock(Feature::Bay)) return;
  CountHire();
  SetRedPointNum(RedPointConst::Fuben_Bay_Free, BayRules::IdleSailors(*bay));
}

void TerritoryBayLogic::LoadBay() {
  if (!IsUnlock(Feature::Bay)) return;
  auto onBay = ForThisPlayer<Ptr<ResCollectionData>>([this](auto& bay) {
    if (bay) Init();
  });
  Commands::GetPlayerResCollection(Player().RoleId, onBay);
}

void TerritoryBayLogic::InitEvents() {
  AddUnlockEvent(Feature::Bay, Recount());
  AddPropsEvent(Props::SeaFrog, CountHire);
  AddGlobalEvent(EVENT_COLLECTION_FINISH, [this] { Init(); });
  // Without a connection the push that raises the other event is lost.
  AddGlobalEvent(EVENT_NET_RECONNECT, [this] { LoadBay(); });
  AddGlobalEvent(Territory_Bay_Free_Event, [](int32_t idle) {
    if (IsUnlock(Feature::Bay)) SetRedPointNum(RedPointConst::Fuben_Bay_Free, idle);
  });
}

void TerritoryBayLogic::CountHire() {
  auto bay = ResCollectionManager::GetSelfResCollectionData();
  if (!IsUnlock(Feature::Bay) || !bay || !bay->StaffBuyCost) return;
  SetRedPointNum(RedPointConst::Fuben_Bay_Hire_Btn,
                 BayRules::CanAffordSailor(*bay, GetPropsCount(Props::SeaFrog)));
}

RED_POINTS(TerritoryBayLogic)

}  // namespace
