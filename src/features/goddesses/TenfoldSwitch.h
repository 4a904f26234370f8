#pragma once

#include "data/SettingDataManager.h"
#include "engine/ui/Toggle.h"
#include "records/Settings.h"

// Lets a switch show one of the player's settings, and save it at each change.
inline void BindTenfoldSwitch(Toggle& toggle, bool GameSettingData::* setting) {
  toggle.SetOnSilently((*SettingDataManager::Instance().SettingData).*setting);
  toggle.OnChange([setting](bool isOn) {
    (*SettingDataManager::Instance().SettingData).*setting = isOn;
    SettingDataManager::Instance().SaveSettingData();
  });
}
