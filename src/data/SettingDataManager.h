#pragma once

#include "engine/base/Shared.h"
#include "foundation/Singleton.h"

struct GameSettingData;

// What the player has chosen on this device, for each role.
class SettingDataManager : public Singleton<SettingDataManager> {
 public:
  Ptr<GameSettingData> SettingData;  // none before the first Init

  // Reads what the present role has saved, unless that is done.
  void Init();
  // After every change.
  void SaveSettingData();
  // Another role may play from now on.
  void SetUnInit() { _init = false; }

 private:
  friend class Singleton<SettingDataManager>;
  SettingDataManager();

  bool _init = false;
};
