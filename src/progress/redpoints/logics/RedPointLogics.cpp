#include "progress/redpoints/logics/RedPointLogics.h"

#include "progress/redpoints/logics/FieldLogics.h"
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
  AddLogicsInOrder<RingRedPointLogic, DragonValleyLogic, GenieIslandLogic, BreakthroughLogic,
                   TerritorySeaLogic, CallDevilLogic, CallSpecialBossLogic,
                   TreasureMinecavesLogic>();
}
