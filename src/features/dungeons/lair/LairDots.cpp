/*
 * Counts the lair's two red points, one for the free sweep and one for a stage that can be fought.
 * Init works out both from the player's data, and InitEvents has them recounted when the hero's
 * level, the lair's progress, the tries or the feature's unlocking change.
 */
#include "data/DungeonTries.h"
#include "features/dungeons/lair/EggDungeonUIView.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Ids.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"

using namespace GameEventDef;

namespace {

// The monster king's lair has a free sweep left, or its next stage is open.
class MonsterKingHomeLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

void MonsterKingHomeLogic::Init() {
  if (!IsUnlock(Feature::DevilLair)) return;
  auto& player = Player();
  SetRedPointNum(RedPointConst::Fuben_DragonKing_Free, DungeonTries::Sweeps() == 0);
  // Takes the first stage above the cleared one and judges it alone, so the table must be in
  // ascending order of id.
  for (auto& stage : ConfigManager::Instance().GetList<EggDungeonConfig>())
    if (stage->Id > player.GameData->DungeonChallengeId)
      return SetRedPointNum(RedPointConst::Fuben_DragonKing_Fight,
                            player.GameData->Level >= stage->UnlockLevel);
  // Reached when no stage is left to clear, so that the fight's red point goes out.
  SetRedPointNum(RedPointConst::Fuben_DragonKing_Fight, 0);
}

void MonsterKingHomeLogic::InitEvents() {
  AddGlobalEvent(EVENT_GAME_LEVEL, Recount());
  AddGlobalEvent(EVENT_MONSTER_KING_TIME_UPDATE, Recount());
  AddGlobalEvent(EVENT_DUNGEON_TRIES_UPDATE, Recount());
  AddUnlockEvent(Feature::DevilLair, Recount());
}

RED_POINTS(MonsterKingHomeLogic)

}  // namespace
