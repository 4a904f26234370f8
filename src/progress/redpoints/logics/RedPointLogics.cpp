#include "progress/redpoints/logics/RedPointLogics.h"

#include "progress/redpoints/logics/ActivityLogics.h"
#include "progress/redpoints/logics/ChallengeLogics.h"
#include "progress/redpoints/logics/FieldLogics.h"
#include "progress/redpoints/logics/GrowthLogics.h"
#include "progress/redpoints/logics/HeroLogics.h"
#include "progress/redpoints/logics/OpenServerLogics.h"
#include "progress/redpoints/logics/ShopLogics.h"
#include "progress/redpoints/logics/TerritoryLogics.h"

namespace {

template <class... Logics>
void AddLogicsInOrder() {
  std::vector<std::unique_ptr<IRedPointLogic>> logics;
  (logics.push_back(std::make_unique<Logics>()), ...);
  RedPointSystem::Instance().AddLogics(std::move(logics));
}

}  // namespace

void StartRedPointLogics() {
  if (RedPointSystem::Instance().HasLogics()) return;
  AddLogicsInOrder<RingRedPointLogic, DragonValleyLogic, GenieIslandLogic, TerritoryBayLogic,
                   MagicCircleLogic, BreakthroughLogic, BackpackLogic, FubenLogic, ShopLogic,
                   TerritorySeaLogic, DragonExploringLogic, GenieTheaterLogic,
                   OpenServerHolidayLogic, MonsterKingHomeLogic, SevenDayCheckInLogic,
                   FirstRechargeLogic, AppearanceLogic, CallDevilLogic, RuneGetLogic,
                   LimitedBonusLogic, RuneStoneLogic, UnionBossLogic, WorldBossLogic,
                   PollarisClimbLogic, OpenServerRankLogic, RoleTalentLogic, SpecialboxLogic,
                   CallSpecialBossLogic, TreasureMinecavesLogic, MonsterManualLogic>();
}
