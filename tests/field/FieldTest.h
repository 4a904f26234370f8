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
#include "tests/Fixture.h"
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
struct FieldTest : NewPlayerTest {
  Application& application = App();
  std::deque<std::string>& draws = Sent("BuildEquipment");
  BuildEquipment* field = Scene::Root()->GetInChildren<BuildEquipment>();
  FieldMonster* monster = field->node->GetInChildren<FieldMonster>();
  Swings* hero = field->node->GetInChildren<Swings>();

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
