#pragma once

#include "data/DataManager.h"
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

// Keeps a box as the player leaves it, under a name of its own.
inline void KeepTick(Toggle& box, const std::string& name) {
  box.SetOnSilently(DataManager::Instance().IsNoReminded(name));
  box.OnChange([name](bool isOn) { DataManager::SetNoReminded(name, isOn); });
}
