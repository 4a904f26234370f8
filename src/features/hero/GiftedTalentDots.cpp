#include "features/hero/GiftedTalentDots.h"

#include <algorithm>

#include "data/TalentData.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "records/growth/GiftedTalents.h"

using namespace GameEventDef;

RED_POINTS(RoleTalentLogic)

bool RoleTalentLogic::GetIsShowRedpoint() {
  if (!DataManager::Instance().ServerData) return false;
  int64_t pages = Player().GetPropsCount(Props::TalentPage);
  return std::ranges::any_of(ConfigManager::Instance().GetList<GiftedConfig>(), [=](auto& row) {
    return pages >= row->UpgradeCost && GetGiftedTalents().IsAtFrontier(*row);
  });
}

void RoleTalentLogic::Init() {
  SetRedPointNum(RedPointConst::RoleInfo_Talent_Upgrade,
                 IsUnlock(Feature::GiftedTalents) && GetIsShowRedpoint());
}

void RoleTalentLogic::InitEvents() {
  AddUnlockEvent(Feature::GiftedTalents, Recount());
  AddPropsEvent(Props::TalentPage, Recount());
  AddGlobalEvent(GameEventDef::EVENT_ROLE_TALENT_RESET, Recount());
  for (auto& row : ConfigManager::Instance().GetList<GiftedConfig>())
    AddGlobalEvent(EventOf(GameEventDef::EVENT_ROLE_TALENT_UPGRADE, row->Id), Recount());
}
