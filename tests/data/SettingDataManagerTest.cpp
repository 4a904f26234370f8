#include "foundation/DeviceHelper.h"
#include "records/Settings.h"
#include "tests/foundation/RoleTest.h"

namespace {

struct SettingDataManagerTest : RoleTest {
  SettingDataManager& settings = SettingDataManager::Instance();
};

TEST_F(SettingDataManagerTest, KeepsTheChoicesOfEachRole) {
  settings.Init();
  EXPECT_TRUE(settings.SettingData->music);
  EXPECT_THAT(Preferences::GetText("r1_SettingData_New"), testing::StartsWith("{\n"));
  settings.SettingData->music = false;
  settings.SaveSettingData();
  settings.Init();
  EXPECT_FALSE(settings.SettingData->music);

  DataManager::Instance().Dropped();
  role->RoleId = "r2";
  settings.Init();
  EXPECT_TRUE(settings.SettingData->music);
  settings.SetUnInit();
  role->RoleId = "r1";
  settings.Init();
  EXPECT_FALSE(settings.SettingData->music);
}

TEST_F(SettingDataManagerTest, WhatWasNotSavedHasItsDefault) {
  Preferences::SetText("r1_SettingData_New",
                       R"({"HD": true, "ChestAutoSetting": {"isAutoSellEnabled": true}})");
  settings.Init();
  EXPECT_TRUE(settings.SettingData->HD);
  EXPECT_TRUE(settings.SettingData->highFrameRate);
  EXPECT_TRUE(settings.SettingData->ChestAutoSetting->isAutoSellEnabled);
  EXPECT_EQ(settings.SettingData->ChestAutoSetting->multipleAmountValue, 1);
  EXPECT_TRUE(settings.SettingData->treasureAutoSetting);
}

TEST_F(SettingDataManagerTest, AnInstallationKeepsItsIdentifier) {
  std::string id = DeviceHelper::GetIdfa();
  EXPECT_THAT(id, testing::MatchesRegex("[0-9a-f]+-[0-9a-f]+-[0-9a-f]+-[0-9a-f]+-[0-9a-f]+"));
  EXPECT_EQ(DeviceHelper::GetIdfa(), id);
  Preferences::DeleteAll();
  EXPECT_NE(DeviceHelper::GetIdfa(), id);
}

}  // namespace
