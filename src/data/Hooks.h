#pragma once

#include <functional>
#include <string>

#include "engine/base/Hook.h"
#include "engine/base/Shared.h"

struct AssertUpdate;
struct DeviceChoices;

// What the player's state needs from the screens. Supplied by ui/.
namespace DataHooks {

inline Hook<void(const std::string& text)> ShowToast;
// Does nothing while an earlier notice is still open.
inline Hook<void(const std::string& text, const std::function<void()>& onOk)> ShowNotice;
inline Hook<void()> CloseAllScreens;
// After a reminder or a move of the schedule, what the screens show may have changed.
inline Hook<void()> OutdatePages;

inline Hook<void(int32_t propsId, int64_t neededCount)> ShowPropsGuide;
inline Hook<void()> ShowOneStrikeBattle;
inline Hook<void(const List<Ptr<AssertUpdate>>& rewards)> ShowWorldBossRewards;

// The choices on this device, and what saves them. Supplied by offline/.
inline Hook<DeviceChoices*()> FindDeviceChoices;
inline Hook<void()> SaveDeviceChoices;

}  // namespace DataHooks
