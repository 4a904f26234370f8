#pragma once

#include <string>

#include "engine/base/Shared.h"
#include "foundation/Singleton.h"
#include "foundation/config/Ids.h"

struct GamePlayerData;

// How far the player is with a feature. One that isn't open has no status.
enum class UnlockStatueEnum : int32_t { Unknow = -1, UnLock, START_GUIDE, FINISH_GUIDE };

// Features open one by one as the player grows, by the rows of UnlockConfig.
class UnlockManager : public Singleton<UnlockManager> {
 public:
  // Adds the unlocks that an older version kept on the device. It does so once for each player.
  void Init();

  bool IsUnlock(Feature feature) const;
  bool IsUnlockFinishState(Feature feature) const;
  // Whether its conditions are met, but the player hasn't been shown it yet.
  bool IsDue(Feature feature) const;
  // Lists the conditions of a feature that are not met yet, one a line.
  std::string GetUnlockLimitText(Feature feature) const;

  // Unlocks the feature if its conditions are met. Returns whether this call unlocked it.
  bool UnlockProcessInLoop(Feature feature);

 private:
  friend class Singleton<UnlockManager>;
  UnlockManager() = default;

  Ptr<GamePlayerData> initialised;
};

namespace Toast {

// Says why a feature is still locked. One that is due is shown next.
void ShowUnlockToast(Feature feature);

}  // namespace Toast
