#pragma once

#include "engine/base/Shared.h"
#include "foundation/Singleton.h"

struct GameSettingData;

// The player's settings, saved on this device for each role.
class SettingDataManager : public Singleton<SettingDataManager> {
 public:
  Ptr<GameSettingData> SettingData;  // none before the first Init

  // Loads the current role's settings, unless they are loaded.
  void Init();
  // Call it after every change.
  void SaveSettingData();
  // Makes the next Init load again, for another role.
  void SetUnInit() { _init = false; }

 private:
  friend class Singleton<SettingDataManager>;
  SettingDataManager();

  bool _init = false;
};
