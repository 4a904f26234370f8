#include "features/monstermanual/ManualDots.h"

#include "foundation/ConfigManager.h"
#include "foundation/config/Companions.h"
#include "records/Player.h"
#include "records/growth/MonsterCards.h"

RED_POINTS(MonsterManualLogic)

void MonsterManualLogic::Count() {
  SetRedPointNum(RedPointConst::Monster_Collection_Card,
                 MonsterCardsAllData::CanUpgradeAny(Player(), CardType::Monster));
  SetRedPointNum(RedPointConst::Monster_Collection_Theme,
                 MonsterCardsAllData::CanUpgradeAny(Player(), CardType::Collection));
}

void MonsterManualLogic::InitEvents() {
  for (auto& row : ConfigManager::Instance().GetList<CardConfig>())
    AddPropsEvent(row->FragmentId, Recount());
}
