#include "engine/base/EventBus.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "progress/UnlockLoop.h"
#include "tests/net/GameServer.h"

namespace {

using testing::ElementsAre;

TEST_F(GameServerTest, FeaturesOpenWhileNoScreenIsOpen) {
  auto before = std::exchange(ConfigManager::ReadText, [](const std::string&) {
    return R"([{"Id": 5, "UnlockLevel": 2}, {"Id": 6, "UnlockLevel": 3}])";
  });
  LogIn();
  auto& player = *DataManager::Instance().ServerData;
  player.GameData->Level = 2;
  int told = 0;
  Events.Register(EventOf(GameEventDef::EVENT_SYSTEM_UNLOCK, 5), [&] { ++told; });
  Node* screen = Node::Make("Screen", UIManager::Instance().UIBinder->TopCanvas.Get());
  Node::Make("Main")->Add<UnlockLoop>();
  Pass(1);
  EXPECT_EQ(told, 0);
  screen->Destroy();
  Pass(1);
  EXPECT_EQ(told, 1);
  ASSERT_TRUE(Received(2));
  std::vector<std::string> sent;
  for (auto& packet : packets) {
    sent.push_back(packet.Cmd + " " + packet.Param);
    Reply(packet, "null");
  }
  EXPECT_THAT(sent, ElementsAre("SaveUnlockId 5,0", "SaveUnlockId 5,2"));
  EXPECT_TRUE(Wait([&] { return player.UnLockIds["5"] == 2; }));
  Events.RemoveAll();
  ConfigManager::Instance().Dispose();
  ConfigManager::ReadText = before;
}

}  // namespace
