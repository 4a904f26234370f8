/*
 * Reads and edits the one set of choices that DataHooks holds; Change saves after its callback
 * returns, whether or not anything was altered.
 */
#include "data/DeviceChoices.h"

#include <algorithm>

#include "data/Hooks.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"

const DeviceChoices& DeviceChoices::Current() { return *DataHooks::FindDeviceChoices(); }

void DeviceChoices::Change(const std::function<void(DeviceChoices&)>& change) {
  change(*DataHooks::FindDeviceChoices());
  DataHooks::SaveDeviceChoices();
}

bool DeviceChoices::UnlockDragon(int32_t id) {
  if (std::find(UnlockDragonIds.begin(), UnlockDragonIds.end(), id) != UnlockDragonIds.end())
    return false;
  UnlockDragonIds.push_back(id);
  // 0 is an empty preview. Of the three, this one alone is announced by an event.
  if (!BattlePreviewDragonId) {
    BattlePreviewDragonId = id;
    Events.Raise(GameEventDef::EVENT_BATTLE_PREVIEW_CHANGE);
  }
  if (!HomePreviewDragonId) HomePreviewDragonId = id;
  if (!SelectPreviewDragonId) SelectPreviewDragonId = id;
  return true;
}
