/*
 * Decides whether a gifted talent can be upgraded now, and sums this up over all talents in one
 * red dot. The same test serves the single talent and the total, so the two can't disagree about a
 * row.
 */
#include "features/hero/GiftedTalentDots.h"

#include <algorithm>

#include "data/TalentData.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "progress/UnlockManager.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"
#include "records/growth/GiftedTalents.h"

using namespace GameEventDef;

namespace {

class RoleTalentLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

void RoleTalentLogic::Init() {
  // A plain yes or no: three affordable talents count no more than one.
  SetRedPointNum(RedPointConst::RoleInfo_Talent_Upgrade,
                 std::ranges::any_of(ConfigManager::Instance().GetList<GiftedConfig>(),
                                     [](auto& row) { return HasUpgradeDot(*row); }));
}

void RoleTalentLogic::InitEvents() {
  // These events cover what HasUpgradeDot depends on: the unlocked feature, the pages owned, and
  // the levels, which change by a reset or an upgrade. A new condition there needs its event here.
  AddUnlockEvent(Feature::GiftedTalents, Recount());
  AddPropsEvent(Props::TalentPage, Recount());
  AddGlobalEvent(EVENT_ROLE_TALENT_RESET, Recount());
  for (auto& row : ConfigManager::Instance().GetList<GiftedConfig>())
    AddGlobalEvent(EventOf(EVENT_ROLE_TALENT_UPGRADE, row->Id), Recount());
}

RED_POINTS(RoleTalentLogic)

}  // namespace

bool HasUpgradeDot(const GiftedConfig& row) {
  // At a cost of 5, exactly 5 pages are enough.
  return UnlockManager::Instance().IsUnlock(Feature::GiftedTalents) &&
         GetGiftedTalents().IsAtFrontier(row) &&
         Player().GetPropsCount(Props::TalentPage) >= row.UpgradeCost;
}
