#pragma once

#include <functional>

#include "engine/base/Reflect.h"

// What the player chose on this device, whichever role plays. It is saved with the offline game.
struct DeviceChoices {
  List<int32_t> UnlockDragonIds = kEmpty;  // looks that the forge has brought
  int32_t BattlePreviewDragonId = 0, HomePreviewDragonId = 0, SelectPreviewDragonId = 0;
  int64_t CollectableRefreshEndTime = 0;  // seconds; until then the snatch list can't be refreshed
  FIELDS(UnlockDragonIds, BattlePreviewDragonId, HomePreviewDragonId, SelectPreviewDragonId,
         CollectableRefreshEndTime)

  // Also fills each empty preview with the dragon. Returns false if it was unlocked already.
  bool UnlockDragon(int32_t id);

  static const DeviceChoices& Current();
  // Lets the function change the choices, and saves them.
  static void Change(const std::function<void(DeviceChoices&)>& change);
};
