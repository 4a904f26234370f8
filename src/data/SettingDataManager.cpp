/*
 * Keeps one settings record in memory and loads it from the device when first needed. Access
 * through Settings, EditSettings and Change passes through Init, which does nothing while _init is
 * set. Dropping the player's state clears that flag, so the next access loads by the key of
 * whichever role is then current.
 */
#include "data/SettingDataManager.h"

#include "data/Editing.h"
#include "data/LocalSave.h"
#include "engine/base/Calendar.h"
#include "engine/base/Preferences.h"
#include "records/Player.h"
#include "records/Settings.h"

namespace {

constexpr const char* kLastRole = "last_settings";

std::string GetKey() { return Player().RoleId + "_SettingData_New"; }
std::string Today() { return Calendar::Print(Calendar::Now(), "yyyy-MM-dd"); }

}  // namespace

// Until a role has logged in, the settings of the last one hold.
SettingDataManager::SettingDataManager() {
  // The role id isn't known yet, so the full save key of the last role is read from the
  // preferences.
  if (std::string last = Preferences::GetText(kLastRole); !last.empty())
    SettingData = LocalSave::Load<GameSettingData>(last);
  DataManager::Instance().Dropped.Add([] { SetUnInit(); });
}

void SettingDataManager::Init() {
  auto& manager = Singleton::Instance();
  if (manager._init) return;
  auto& settings = manager.SettingData;
  settings = LocalSave::Load<GameSettingData>(GetKey());
  if (!settings) {
    settings = New<GameSettingData>();
    // Saves directly, because Change would call Init again while _init is still false.
    manager.SaveSettingData();
  }
  // A save may lack them.
  auto complete = [&](auto part) {
    // Only a null part is replaced, by the one that a new record starts with.
    if (!(*settings.*part)) *settings.*part = GameSettingData().*part;
  };
  complete(&GameSettingData::DungeonAutoSetting);
  complete(&GameSettingData::ChestAutoSetting);
  complete(&GameSettingData::DragonSoulAutoSetting);
  complete(&GameSettingData::treasureAutoSetting);
  Preferences::SetText(kLastRole, GetKey());
  manager._init = true;
}

void SettingDataManager::Change(const std::function<void(GameSettingData&)>& change) {
  change(EditSettings());
  Instance().SaveSettingData();
}

void SettingDataManager::SetUnInit() { Singleton::Instance()._init = false; }

void SettingDataManager::SaveSettingData() const { LocalSave::Save(GetKey(), *SettingData); }

const GameSettingData& Settings() { return EditSettings(); }

GameSettingData& EditSettings() {
  SettingDataManager::Init();
  return *SettingDataManager::Singleton::Instance().SettingData;
}

bool SettingDataManager::IsSilenced(const std::string& question, int64_t price) {
  auto& settings = Settings();
  // The agreed price itself is still silent: after agreeing to 50, a price of 50 passes and 51
  // asks again.
  return settings.SilencedQuestions.Get(question) == Today() &&
         price <= settings.AgreedPrices.Get(question);
}

void SettingDataManager::Silence(const std::string& question, int64_t price) {
  Change([&](GameSettingData& settings) {
    settings.SilencedQuestions[question] = Today();
    settings.AgreedPrices[question] = price;
  });
}
