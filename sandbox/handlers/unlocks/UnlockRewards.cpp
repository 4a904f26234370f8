/*
 * Lists the features that have a reward and hands each reward out on request. Both commands walk
 * or look up the rows of UnlockConfig and share one list per player, UnlockRewards, which holds
 * the ids of claimed features. A row takes part only if its RewardPropsId is above zero.
 */
#include <algorithm>

#include "foundation/ConfigManager.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Unlocks.h"

// Some features give a reward, once, when they have been unlocked.
namespace Sandbox {
namespace {

// The bound itself is excluded: a feature of level 49 counts as claimed for a veteran, one of
// level 50 can still be claimed.
constexpr int32_t kVeteransFirstUnclaimedLevel = 50;

struct UnlockRewards {
  List<int32_t> Taken;
  FIELDS(Taken)

  bool IsTaken(int32_t id) const { return std::ranges::find(Taken, id) != Taken.end(); }
};

UnlockRewards& UnlockRewardsOf(Player& player) {
  return player.Own<UnlockRewards>("UnlockRewards");
}

Command getUnlockRewardInfo("GetUnlockRewardInfo", [](Player& player) {
  List<Ptr<UnlockRewardInfo>> features = kEmpty;
  for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>()) {
    if (row->RewardPropsId > 0)
      features.push_back(New<UnlockRewardInfo>(row->Id, UnlockRewardsOf(player).IsTaken(row->Id)));
  }
  return features;
});

Command getUnlockReward("GetUnlockReward", [](Player& player, int32_t id) {
  auto& row = Lookup<UnlockConfig>(id);
  if (!row || row->RewardPropsId < 1) throw Refusal("This feature has no reward");
  if (!HasUnlocked(player, Feature(id))) throw Refusal("Not unlocked yet");
  // Held by reference, so the id added below goes into the player's stored list and a second claim
  // is refused.
  auto& rewards = UnlockRewardsOf(player);
  if (rewards.IsTaken(id)) throw Refusal("This reward is claimed");
  rewards.Taken.push_back(id);
  Items granted{{row->RewardPropsId, row->RewardPropsCount}};
  Grant(player, granted);
  return granted;
});

// Marks rewards as claimed without granting their items.
Veteran takeEarlyRewards([](Player& player) {
  for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>()) {
    if (row->RewardPropsId > 0 && row->UnlockLevel < kVeteransFirstUnclaimedLevel)
      UnlockRewardsOf(player).Taken.push_back(row->Id);
  }
});

}  // namespace
}  // namespace Sandbox
