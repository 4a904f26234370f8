#pragma once

#include <gmock/gmock.h>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "driver/Application.h"
#include "driver/Script.h"
#include "engine/base/EventBus.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "field/battlefield/BuildEquipment.h"
#include "foundation/ConfigManager.h"
#include "net/RequestManager.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Server.h"
#include "ui/UIManager.h"

// What the field changes and both sides have to know.
inline std::string StateOf(GamePlayerData& player) {
  auto& game = *player.GameData;
  std::string text = fmt::format("kills {} level {} exp {} forge {}\n", player.MonsterIndex,
                                 game.Level, game.TotalExp, game.BuildingDeviceLevel);
  for (auto& [id, count] : game.Asserts) text += fmt::format("{}: {}\n", id, count);
  for (int slot = 0; slot < 9; ++slot)
    if (auto worn = player.GetEquipment(slot)) text += fmt::format("{}: {}\n", slot, worn->Id);
  return text + Json::Write(player.AttributeInfo);
}

// A new player on the battlefield, with the real tables, figures and server.
struct FieldTest : testing::Test {
  std::vector<std::string> errors;
  std::vector<std::string> draws;  // the arguments of each that reached the server
  int subscription = Log::Subscribe([this](LogLevel level, const std::string& line) {
    if (level == LogLevel::Error) errors.push_back(line);
  });
  Application application{{.package = "build/package"}};
  BuildEquipment* field = nullptr;
  FieldMonster* monster = nullptr;
  Swings* hero = nullptr;

  FieldTest() {
    Play(R"(until AccountInput 10
            type AccountInput "rowan"
            type PasswordInput "secret"
            tap LoginBtn
            until RoleNameInputField 10
            tap LoginBtn
            until EggBox 20)");
    field = Scene::Root()->GetInChildren<BuildEquipment>();
    monster = field->node->GetInChildren<FieldMonster>();
    hero = field->node->GetInChildren<Swings>();
    application.Server()->OnCommand = [this](auto& name, auto& arguments) {
      if (name == "BuildEquipment") draws.push_back(arguments);
    };
  }
  ~FieldTest() override {
    RequestManager::Instance().DisConnectServer();
    UIManager::Instance().ClearUIAll();
    Events.RemoveAll();
    ConfigManager::Instance().Dispose();
    SettingDataManager::Instance().Dispose();
    DataManager::Instance().Dispose();
    Preferences::DeleteAll();
    Log::Unsubscribe(subscription);
    EXPECT_THAT(errors, testing::IsEmpty());
  }

  void Play(const std::string& steps) { Script("test", steps).Play(application); }
  static GamePlayerData& Client() { return *DataManager::Instance().ServerData; }
  GamePlayerData& Server() { return application.Server()->FindPlayer(Client().RoleId).data; }

  void Pass(double seconds) {
    for (double end = Time::Game() + seconds; Time::Game() < end;) application.Frame();
  }
  bool PassUntil(const std::function<bool()>& condition, double seconds = 20) {
    for (double end = Time::Game() + seconds; !condition() && Time::Game() < end;)
      application.Frame();
    return condition();
  }
  // Strikes until the monster falls.
  void Kill() {
    ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
    bool fell = PassUntil([this] {
      if (monster->Stands() && hero->Resting()) field->Invoke("boxClick", "");
      return !monster->Stands();
    });
    ASSERT_TRUE(fell);
  }
};
