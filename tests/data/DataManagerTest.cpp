/*
 * Checks how the store takes over a new state, sells pieces and lets go of a role. Init puts the
 * new player record in place, keeps some of what the old one held, and raises events for what
 * differs; the tests compare these events in order. A kick goes through the notice: confirming it
 * drops the state and leads to the loading scene, and ChangeServer then clears the logout flag
 * before the next Init.
 */
#include <gmock/gmock.h>

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "engine/json/Json.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "records/Activities.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/growth/MonsterCards.h"
#include "records/growth/Talent.h"
#include "records/modes/Bay.h"
#include "records/modes/WorldBoss.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"
#include "ui/common/TipsUIView.h"

namespace {

using namespace GameEventDef;
using testing::ElementsAre;

struct DataManagerTest : CleanTest {
  DataManager& store = EditState();

  DataManagerTest() {
    // Scenes and screens are global, so leftovers of another test would spoil checks such as the
    // number of open contexts.
    Scene::Clear();
    UIManager::Instance().ClearUIAll();
    // Defines the notice on the spot, with just the text and the button that it needs.
    Views::Define("TipsUIView",
                  "<View><Image><Text name='ContentText'/><Button name='OKBtn'/></Image></View>");
  }
};

TEST_F(DataManagerTest, ANewStateKeepsWhatTheServerDoesNotTell) {
  std::vector<std::string> heard;
  Events.Register(EVENT_PLAYERDATA_INIT, [&] { heard.push_back("event"); });
  store.Loaded.Add([&] { heard.push_back("loaded"); });
  store.Init(New<GamePlayerData>());
  store.ServerData->ServerName = "Vale 1";
  store.ServerData->GameData->IdActivityClick = 10099;
  auto talents = store.ServerData->Talent = New<Talent>();
  store.ServerData->MonsterCardData = New<MonsterCardsAllData>();
  // The second record comes empty. The server name, the clicked activity and the talents pass over
  // from the old one; the monster cards don't, and are null afterwards.
  store.Init(New<GamePlayerData>());
  EXPECT_EQ(store.ServerData->GameData->IdActivityClick, 10099);
  EXPECT_EQ(store.ServerData->ServerName, "Vale 1");
  EXPECT_EQ(store.ServerData->Talent, talents);
  EXPECT_FALSE(store.ServerData->MonsterCardData);
  // At each Init the event comes before the Loaded listeners, which stay attached for the next
  // one.
  EXPECT_THAT(heard, ElementsAre("event", "loaded", "event", "loaded"));
}

TEST_F(DataManagerTest, ANewStateNamesTheItemsSlotsAndTalentsThatDiffer) {
  // Every text is read into a fresh record, so what it leaves out is missing from the new state
  // rather than unchanged.
  auto take = [this](const char* text) {
    auto player = New<GamePlayerData>();
    Json::Read(text, player);
    store.Init(player);
  };
  std::vector<std::string> heard;
  Events.Register(EVENT_DRAGON_DATA_UPDATE,
                  [&](int32_t slot) { heard.push_back("slot " + std::to_string(slot)); });
  Events.Register(EVENT_ROLE_TALENT_RESET, [&] { heard.push_back("reset"); });
  for (int32_t id : {1, 2, 3}) {
    auto note = [&, id](const char* what) {
      // The text is built now and owned by the handler, because `id` and `what` are gone when the
      // event is raised. Only `heard` is held by reference.
      return [&heard, text = what + std::to_string(id)] { heard.push_back(text); };
    };
    Events.Register(EventOf(EVNET_UPDATE_PROPS, id), note("item "));
    Events.Register(EventOf(EVENT_ROLE_TALENT_UPGRADE, id), note("talent "));
  }
  take(R"({"GameData": {"Asserts": {"1": 5, "2": 5}, "Equipments": {"1": {"Id": "a"}}},
           "GiftedData": {"AllGifted": {"1": {"Level": 1}, "2": {"Level": 1}}}})");
  take(R"({"GameData": {"Asserts": {"1": 5, "2": 6, "3": 1}, "Equipments": {"1": {"Id": "b"}}},
           "GiftedData": {"AllGifted": {"1": {"Level": 1}, "2": {"Level": 2}}}})");
  // The first state raised nothing, as `heard` wasn't cleared after it. In the second, item 2 goes
  // from 5 to 6, item 3 is new, slot 1 changes from a to b, and talent 2 rises to level 2. Item 1
  // and talent 1 stay as they were and are silent.
  EXPECT_THAT(heard, ElementsAre("item 2", "item 3", "slot 1", "talent 2"));
  heard.clear();
  // Without GiftedData a single reset is raised instead of an event for each talent.
  take(R"({"GameData": {"Asserts": {"1": 5, "2": 6, "3": 1}, "Equipments": {"1": {"Id": "b"}}}})");
  EXPECT_THAT(heard, ElementsAre("reset"));
}

TEST_F(DataManagerTest, SoldPiecesGoAtOnce) {
  store.Init(New<GamePlayerData>());
  store.ServerData->CheckNull();
  auto& game = *store.ServerData->GameData;
  auto piece = [](const char* id) {
    return New<EquipmentData>(EquipmentData{.Id = id, .Gold = 5});
  };
  game.TempEquipments = {piece("a"), piece("b"), piece("c")};
  game.RewardEquipments = {piece("b"), piece("c")};
  std::vector<std::string> sold;
  Events.Register(EVENT_TEMP_EQUIPMENT_REMOVAL, [&](const List<Ptr<SellEquipmentData>>& pieces) {
    for (auto& each : pieces) sold.push_back(each->Id + std::to_string(each->Gold));
  });

  // This b is a new object, so the waiting ones are found by their id. It leaves both lists: a and
  // c remain for sale, c among the rewards.
  store.SellEquipment({piece("b")});
  EXPECT_EQ(game.RewardEquipments.size(), 1);
  // All that wait, by the very list that holds them.
  store.SellEquipment({}, game.TempEquipments);
  EXPECT_TRUE(game.TempEquipments.empty());
  // Selling a list as a whole empties that list alone; c is still among the rewards although a c
  // was sold.
  EXPECT_EQ(game.RewardEquipments.size(), 1);
  EXPECT_THAT(sold, ElementsAre("b5", "a5", "c5"));

  bool called = false;
  // With nothing to sell there is no reply to wait for, and the callback has run by the time the
  // call returns.
  store.SellEquipment([&] { called = true; }, {});
  EXPECT_TRUE(called);
}

TEST_F(DataManagerTest, TheNoticeOfAKickLeadsBackWithNothingLeftOfTheRole) {
  store.Init(New<GamePlayerData>());
  store.worldBossData = New<WorldBoss::WorldBossData>();
  store.specialboxData = New<SpecialboxData>();
  store.Activities[Activity::TopUpLadder] = New<ActivityData>();
  store.ResCollectionDatas["7"] = New<ResCollectionData>();
  store.SetNoReminded("draw ten", true);
  store.SetNoReminded("", true);
  store.SetHttpUrl("8001", "127.0.0.1", "1", "Vale 1");
  // The two handlers add different amounts, 1 and 10, so that the sum tells which of them are
  // still registered.
  int heard = 0, dropped = 0;
  Events.Register(Event<>{"any"}, [&] { ++heard; });
  // Runs when the old state is already gone. What a listener registers here has to outlast the
  // cleaning of the bus.
  store.Dropped.Add([&] {
    ++dropped;
    EXPECT_FALSE(store.ServerData);
    Events.Register(Event<>{"any"}, [&] { heard += 10; });
  });

  auto& screens = UIManager::Instance();
  // The second notice neither replaces the first nor waits behind it: after two frames there is
  // one dialog, with the first text.
  store.TipsAlert("kicked");
  store.TipsAlert("banned");
  Scene::Frame(0.1);
  Scene::Frame(0.1);
  EXPECT_EQ(screens.Contexts().size(), 1);
  EXPECT_EQ(screens.Get<TipsUIContext>()->View()->Content, "kicked");
  // Nothing is dropped until the player confirms.
  EXPECT_TRUE(store.IsNoReminded("draw ten"));
  screens.Get<TipsUIContext>()->View()->OKAction();
  Scene::Frame(0.1);

  EXPECT_TRUE(store.Flags.IsLogout);
  EXPECT_EQ(Scene::Name(), "LoadingScene");
  EXPECT_FALSE(screens.Has<TipsUIContext>());
  EXPECT_FALSE(store.worldBossData || store.specialboxData);
  EXPECT_TRUE(store.Activities.empty() && store.ResCollectionDatas.empty());
  EXPECT_FALSE(store.IsNoReminded("draw ten"));
  // The address of the server outlives the role.
  EXPECT_EQ(store.Http.HttpPort, 8001);
  EXPECT_EQ(dropped, 1);
  Events.Raise(Event<>{"any"});
  // Exactly 10: the handler from before the kick is gone, and the one added in Dropped has been
  // called once.
  EXPECT_EQ(heard, 10);

  DataManager::ChangeServer();
  EXPECT_FALSE(store.Flags.IsLogout);
  store.Init(New<GamePlayerData>());
  // The choice was hidden while no role was loaded, not lost: it is back with the next state.
  EXPECT_TRUE(store.IsNoReminded("draw ten"));
  EXPECT_FALSE(store.IsNoReminded(""));
}

}  // namespace
