#pragma once

#include "data/SettingDataManager.h"
#include "engine/ui/Toggle.h"
#include "records/Settings.h"

// Lets a switch show one of the player's settings, and save it at each change.
inline void BindToSetting(Toggle& toggle, bool GameSettingData::* setting) {
  toggle.SetOnSilently(Settings().*setting);
  toggle.OnChange([setting](bool isOn) {
    SettingDataManager::Change([=](GameSettingData& settings) { settings.*setting = isOn; });
  });
}
