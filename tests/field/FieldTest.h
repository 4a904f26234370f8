#pragma once

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/EventBus.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "field/battlefield/BuildEquipment.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Server.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

// The part of a player's state that the battlefield changes, to compare client and server.
inline std::string StateOf(GamePlayerData& player) {
  auto& game = *player.GameData;
  std::string text = fmt::format("kills {} level {} exp {} forge {}\n", player.MonsterIndex,
                                 game.Level, game.TotalExp, game.BuildingDeviceLevel);
  for (auto& [id, count] : game.Asserts) text += fmt::format("{}: {}\n", id, count);
  for (int slot = 0; slot < 9; ++slot)
    if (auto worn = player.GetEquipment(slot)) text += fmt::format("{}: {}\n", slot, worn->Id);
  return text + Json::Write(player.AttributeInfo);
}

// Opens the automatic mode without the quests that earn it.
inline void UnlockAutoMode(GameTest& game) {
  constexpr int32_t kGuideFinished = 2;
  game.Client().UnLockIds[KeyOf(Feature::AutoForging)] = kGuideFinished;
  game.Server().UnLockIds[KeyOf(Feature::AutoForging)] = kGuideFinished;
  Events.Raise(EventOf(GameEventDef::EVENT_SYSTEM_UNLOCK, Feature::AutoForging));
}

// A new player on the battlefield, with the real tables, figures and server.
struct FieldTest : NewPlayerTest {
  UIManager& ui = UIManager::Instance();
  BuildEquipment* field = Scene::Root()->GetInChildren<BuildEquipment>();
  FieldMonster* monster = field->node->GetInChildren<FieldMonster>();
  HeroSwings* hero = field->node->GetInChildren<HeroSwings>();
  std::deque<std::string>& draws = Sent("BuildEquipment");

  FieldTest() { UnlockAutoMode(*this); }

  void Fault(const std::string& order) { App().Server()->Fault(order); }
  static std::string TextOf(const Node* parent, const char* name) {
    Node* label = parent->Find(name);
    return label->Active() ? label->GetInChildren<Text>()->GetText() : "";
  }

  template <class Screen, class... Values>
  Node* Open(Values... arguments) {
    auto* screen = ui.Open<Screen>(arguments...);
    Pass(0.5);
    return screen->GetView()->node;
  }
  static void Tap(const Node* on, const char* name) { on->Find(name)->Get<Button>()->Click(); }

  // A piece that waits for a decision on both sides.
  Ptr<EquipmentData> Draw(int64_t gain) {
    auto piece = New<EquipmentData>();
    piece->Id = "piece " + std::to_string(++drawn);
    piece->ConfigId = 10001;
    piece->Quality = piece->Level = 3;
    piece->Attack = piece->Hp = 100;
    piece->BattleValue = gain;
    Client().GameData->TempEquipments.push_back(piece);
    Server().GameData->TempEquipments.push_back(New<EquipmentData>(*piece));
    return piece;
  }

  void Strike() { Tap(field->node, "Egg"); }
  // Strikes until the monster falls.
  void Kill() {
    ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
    bool fell = PassUntil([this] {
      if (monster->Stands() && hero->Resting()) Strike();
      return !monster->Stands();
    });
    ASSERT_TRUE(fell);
  }

 private:
  int drawn = 0;
};
