#include "progress/redpoints/UnlockRewardDots.h"

#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "progress/UnlockManager.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Lookup.h"
#include "records/Player.h"

void AnnounceUnlockRewards(const List<Ptr<UnlockRewardInfo>>& rewards) {
  bool isAnyWaiting = false, areAllTaken = true;
  for (auto& reward : rewards) {
    if (!reward || !Lookup<UnlockConfig>(reward->UnlockId)) continue;
    bool isUnlocked = UnlockManager::Instance().IsUnlock(Feature(reward->UnlockId));
    isAnyWaiting |= isUnlocked && !reward->GotReward;
    areAllTaken &= isUnlocked && reward->GotReward;
  }
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::ActivityPreview, isAnyWaiting);
  Events.Raise(GameEventDef::EVENT_DOING_FUNCTION_PRE_CHANGE, areAllTaken);
}
