/*
 * Makes a fresh player the current one and serves config tables from memory. A test fills tables
 * before the code under test reads them, and the destructor puts the former reader back.
 */
#pragma once

#include <gmock/gmock.h>

#include <map>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Preferences.h"
#include "foundation/ConfigManager.h"
#include "records/Common.h"
#include "records/Player.h"
#include "tests/Fixture.h"

// A role that plays, with tables of its own.
struct RoleTest : CleanTest {
  Ptr<GamePlayerData> role = New<GamePlayerData>();
  std::map<std::string, std::string> tables;

  RoleTest() {
    ConfigManager::Instance().Dispose();  // others may have read the real tables
    role->RoleId = "r1";
    role->IsRoleInit = true;
    role->GameData = New<GameData>();
    role->AttributeInfo = New<AttributeInfo>();
    EditState().ServerData = role;
    // A path such as a/b/Hero.json is looked up as Hero. A name without an entry reads as empty
    // text.
    ConfigManager::ReadText = [this](const std::string& path) {
      auto name = path.substr(path.rfind('/') + 1);
      return tables[name.substr(0, name.find('.'))];
    };
  }
  ~RoleTest() override { ConfigManager::ReadText = before; }

 private:
  // Member initializers run before the constructor's body, so this keeps the reader that the body
  // replaces.
  decltype(ConfigManager::ReadText) before = ConfigManager::ReadText;
};
