/*
 * Checks that settings are saved per role, that gaps in a saved text are filled with defaults, and
 * that the device identifier lasts until the preferences are deleted.
 */
#include "foundation/DeviceHelper.h"
#include "records/Settings.h"
#include "tests/foundation/RoleTest.h"

namespace {

struct SettingDataManagerTest : RoleTest {};

TEST_F(SettingDataManagerTest, KeepsTheChoicesOfEachRole) {
  EXPECT_TRUE(Settings().music);
  EXPECT_THAT(Preferences::GetText("r1_SettingData_New"), testing::StartsWith("{\n"));
  SettingDataManager::Change([](GameSettingData& settings) { settings.music = false; });
  EXPECT_FALSE(Settings().music);

  // Dropped() here and SetUnInit() below come before the next read, so that it loads the settings
  // of the role now set instead of those in memory.
  DataManager::Instance().Dropped();
  role->RoleId = "r2";
  EXPECT_TRUE(Settings().music);
  SettingDataManager::SetUnInit();
  role->RoleId = "r1";
  EXPECT_FALSE(Settings().music);
}

// Missing fields keep their defaults inside the nested record, too.
TEST_F(SettingDataManagerTest, WhatWasNotSavedHasItsDefault) {
  Preferences::SetText("r1_SettingData_New",
                       R"({"HD": true, "ChestAutoSetting": {"isAutoSellEnabled": true}})");
  EXPECT_TRUE(Settings().HD);
  EXPECT_TRUE(Settings().highFrameRate);
  EXPECT_TRUE(Settings().ChestAutoSetting->isAutoSellEnabled);
  EXPECT_EQ(Settings().ChestAutoSetting->multipleAmountValue, 1);
  EXPECT_TRUE(Settings().treasureAutoSetting);
}

TEST_F(SettingDataManagerTest, AnInstallationKeepsItsIdentifier) {
  std::string id = DeviceHelper::GetIdfa();
  EXPECT_THAT(id, testing::MatchesRegex("[0-9a-f]+-[0-9a-f]+-[0-9a-f]+-[0-9a-f]+-[0-9a-f]+"));
  EXPECT_EQ(DeviceHelper::GetIdfa(), id);
  Preferences::DeleteAll();
  EXPECT_NE(DeviceHelper::GetIdfa(), id);
}

}  // namespace
