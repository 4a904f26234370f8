/*
 * Asks the server for the unlock rewards and turns the reply into two signals: a red point for
 * rewards that wait, and an event that says whether all are taken. A locked feature does not light
 * the point, but it keeps the event from reporting completion.
 */
#include "progress/redpoints/UnlockRewardDots.h"

#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "net/commands/Field.h"
#include "progress/UnlockManager.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Lookup.h"
#include "records/Player.h"

namespace {

class UnlockRewardLogic : public RedPointLogicBase {
  void Init() override { Commands::GetUnlockRewardInfo(AnnounceUnlockRewards); }
  void InitEvents() override {}
};
RED_POINTS(UnlockRewardLogic)

}  // namespace

void AnnounceUnlockRewards(const List<Ptr<UnlockRewardInfo>>& rewards) {
  bool isAnyWaiting = false, areAllTaken = true;
  for (auto& reward : rewards) {
    // Entries without a config row count for neither signal, so a list of nothing else reports all
    // taken.
    if (!reward || !Lookup<UnlockConfig>(reward->UnlockId)) continue;
    bool isUnlocked = UnlockManager::Instance().IsUnlock(Feature(reward->UnlockId));
    isAnyWaiting |= isUnlocked && !reward->GotReward;
    areAllTaken &= isUnlocked && reward->GotReward;
  }
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::ActivityPreview, isAnyWaiting);
  Events.Raise(GameEventDef::EVENT_DOING_FUNCTION_PRE_CHANGE, areAllTaken);
}
