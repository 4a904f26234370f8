#pragma once

#include <functional>
#include <string>

#include "engine/base/Shared.h"
#include "foundation/Singleton.h"

struct GameSettingData;

// The player's settings, saved on this device for each role.
class SettingDataManager : private Singleton<SettingDataManager> {
 public:
  Own<GameSettingData> SettingData;  // none before the first Init

  static const SettingDataManager& Instance() { return Singleton::Instance(); }

  // Loads the current role's settings, unless they are loaded.
  static void Init();
  // Lets the function change the settings, and saves them.
  static void Change(const std::function<void(GameSettingData&)>& change);
  // Questions that the player doesn't want to be asked again before midnight, unless the price is
  // higher than the one that he agreed to.
  static bool IsSilenced(const std::string& question, int64_t price = 0);
  static void Silence(const std::string& question, int64_t price = 0);
  // Makes the next Init load again, for another role.
  static void SetUnInit();

 private:
  friend class Singleton<SettingDataManager>;
  friend GameSettingData& EditSettings();
  SettingDataManager();

  void SaveSettingData() const;

  bool _init = false;
};

// The current role's settings. Loads them first if needed.
const GameSettingData& Settings();
