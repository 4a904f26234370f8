/*
 * Checks the places where the store and the server work together: a sale, replies about dragons
 * and talents, and the question whether the player has enough of an item. The tests log in, let
 * the store or a command send packets, answer them by hand with Reply, and compare what was
 * announced on the event bus. Replies go to `packets` by position, so the order of the calls
 * matters.
 */
#include <fmt/format.h>

#include "engine/base/EventBus.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Dragons.h"
#include "net/commands/Talents.h"
#include "records/Equipment.h"
#include "tests/net/GameServer.h"

// Where the store has to ask the server.

namespace {

using testing::ElementsAre;

struct AskingTest : GameServerTest {
  DataManager& store = EditState();
  // Counts changes of the screens, not just openings: replacing one guide by another adds two.
  int opened = 0;

  AskingTest() {
    UIManager::Instance().BeforeChange = [this] { ++opened; };
  }
};

TEST_F(AskingTest, ASaleIsAnnouncedAgainOnceTheServerConfirmsIt) {
  LogIn();
  std::vector<std::string> heard;
  auto removal = Events.Register(GameEventDef::EVENT_TEMP_EQUIPMENT_REMOVAL,
                                 [&](const List<Ptr<SellEquipmentData>>& pieces) {
                                   heard.push_back(fmt::format("removed {}", pieces.size()));
                                 });
  auto sale = Events.Register(GameEventDef::EVENT_SELL_EQUIPMENT, [&](int32_t count) {
    heard.push_back(fmt::format("sold {}", count));
  });
  auto piece = [](const char* id) { return New<EquipmentData>(EquipmentData{.Id = id}); };
  store.SellEquipment([&] { heard.push_back("called"); }, {piece("a"), piece("b"), piece("c")});
  ASSERT_TRUE(Received(1));
  EXPECT_EQ(packets[0].Param, "a,b,c");
  Reply(packets[0], R"(["a", "b"])");
  ASSERT_TRUE(Wait([&] { return heard.size() == 3; }));
  // The removal tells of the three pieces asked for, the sale of the two that the reply confirms,
  // a and b. The callback comes last.
  EXPECT_THAT(heard, ElementsAre("removed 3", "sold 2", "called"));
  // The handlers refer to `heard`, which dies with the test, so they have to leave the bus first.
  removal.Unregister();
  sale.Unregister();
}

TEST_F(AskingTest, DragonsAndTalentsAreAnnouncedWhenTheirReplyBringsNews) {
  LogIn();
  std::vector<std::string> heard;
  std::vector<EventBus::Handle> handles;
  for (auto event : {GameEventDef::EVENT_DRAGON_BATTLE_CHANE, GameEventDef::EVENT_TALENT_UPGRADE})
    handles.push_back(Events.Register(event, [&, event] { heard.push_back(event.name); }));
  // Both commands get the same object. The second one lacks GetTalentTimes, which is a change from
  // 2 as well.
  for (const char* data :
       {R"({"InBattleDragonId": 4, "GetTalentTimes": 2})", R"({"InBattleDragonId": 5})"}) {
    for (int repeats = 0; repeats < 2; ++repeats) {
      // Makes positions 0 and 1 mean the two requests of this round.
      packets.clear();
      Commands::GetDragonData();
      Commands::GetTalentData();
      ASSERT_TRUE(Received(2));
      Reply(packets[0], data);
      Reply(packets[1], data);
      Settle();
    }
  }
  // Four events for eight replies: each object is news the first time, and its repetition raises
  // nothing.
  EXPECT_THAT(heard, ElementsAre("EVENT_DRAGON_BATTLE_CHANE", "EVENT_TALENT_UPGRADE",
                                 "EVENT_DRAGON_BATTLE_CHANE", "EVENT_TALENT_UPGRADE"));
  for (auto& each : handles) each.Unregister();
}

TEST_F(AskingTest, WhoLacksAnItemIsShownWhereToFindItAndMayBeOfferedAPack) {
  // Whatever table is asked for, these three rows are the answer. Only 10004 has a pack to offer.
  auto before = std::exchange(ConfigManager::ReadText, [](const std::string&) {
    return R"([{"Id": 10001}, {"Id": 10002}, {"Id": 10004, "BuyPackType": "ForgeOffer"}])";
  });
  LogIn();
  opened = 0;
  SetPropsCount(10001, 5);
  // Having exactly as many as needed is enough, and a need of zero is met without owning the item.
  EXPECT_TRUE(GetPropsCountIsMeet(10001, 5, true));
  EXPECT_TRUE(GetPropsCountIsMeet(10004, 0, true));
  EXPECT_FALSE(GetPropsCountIsMeet(10001, 6, false));
  // Holds back the guide of the next call, though that call asks for one. The call after it opens
  // a guide without the flag being set again here.
  store.ShowPurchaseEntrance = false;
  EXPECT_FALSE(GetPropsCountIsMeet(10002, 1, true));
  EXPECT_EQ(opened, 0);
  EXPECT_FALSE(GetPropsCountIsMeet(10001, 6, true));
  EXPECT_EQ(opened, 1);

  packets.clear();
  EXPECT_FALSE(GetPropsCountIsMeet(10004, 1, true));
  EXPECT_EQ(opened, 3);  // the first guide has closed
  ASSERT_TRUE(Received(1));
  EXPECT_EQ(packets[0].Cmd + packets[0].Param, "CheckLimitGiftPack61");
  // The reader is put back before the disposal, so that tables loaded afterwards come from the
  // real one.
  ConfigManager::ReadText = before;
  ConfigManager::Instance().Dispose();
}

}  // namespace
