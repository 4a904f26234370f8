#include "data/SettingDataManager.h"

#include "data/DataManager.h"
#include "data/LocalSave.h"
#include "records/Player.h"
#include "records/Settings.h"

namespace {

std::string GetKey() { return Player().RoleId + "_SettingData_New"; }

}  // namespace

SettingDataManager::SettingDataManager() {
  DataManager::Instance().Dropped.Add([this] { SetUnInit(); });
}

void SettingDataManager::Init() {
  if (_init) return;
  SettingData = LocalSave::Load<GameSettingData>(GetKey());
  if (!SettingData) {
    SettingData = New<GameSettingData>();
    SaveSettingData();
  }
  _init = true;
}

void SettingDataManager::SaveSettingData() { LocalSave::Save(GetKey(), *SettingData); }
