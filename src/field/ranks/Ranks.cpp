/*
 * Answers questions about ranks and sends the request for the next one. Rise shares a flag with
 * the callbacks of its request, and IsRising reads that flag to tell whether an answer is still
 * awaited.
 */
#include "field/ranks/Ranks.h"

#include <memory>

#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Field.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/AudioManager.h"
#include "ui/common/Toast.h"

namespace Ranks {
namespace {

// Held weakly, so a request whose callbacks are dropped without an answer no longer counts as
// pending.
std::weak_ptr<bool> pendingRise;  // false once its answer is known

}  // namespace

std::string NameOf(int32_t rankId) {
  if (!Lookup<LevelTaskConfig>(rankId)) return "";
  return Utils::TextOf("LevelTaskConfig", rankId, "_level_task_desc");
}

// Falls back to the rank's own row when there is no next one, which IsHighest recognizes by the
// equal id.
Ptr<LevelTaskConfig> NextRowOf(const UpgradeTask& rank) {
  auto& next = Lookup<LevelTaskConfig>(rank.NextLevelTaskId);
  return next ? next : Lookup<LevelTaskConfig>(rank.LevelTaskId);
}

bool IsHighest(const UpgradeTask& rank) {
  auto next = NextRowOf(rank);
  return !next || next->Id == rank.LevelTaskId;
}

// Needs the player's rank record, whose id is read before sending.
void Rise() {
  auto isPending = std::make_shared<bool>(true);
  pendingRise = isPending;
  auto onRefusal = [isPending](int32_t code, const std::string& message) {
    Toast::ShowToast(message);
    // Code 0 reaches every pending request, whose own reply may still follow.
    if (code != 0) *isPending = false;
  };
  OnReply<int32_t> onRisen = [isPending] { *isPending = false; };
  onRisen.describeLoss = [before = Player().UpgradeTask->LevelTaskId] {
    // If the answer is lost but the rank has changed since, the rise went through and there is no
    // loss to report.
    bool hasRisen = Player().UpgradeTask && Player().UpgradeTask->LevelTaskId != before;
    return hasRisen ? "" : Localize("Common/answer_lost");
  };
  Commands::UpgradeGameLevelLimit(std::move(onRisen), onRefusal);
}

bool IsRising() {
  auto isPending = pendingRise.lock();
  return isPending && *isPending;
}

void PlayRewardSound() { AudioManager::Instance().PlaySound(Sound::Reward); }

}  // namespace Ranks
