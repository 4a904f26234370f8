#include <fmt/format.h>
#include <gmock/gmock.h>

#include <filesystem>

#include "data/DataManager.h"
#include "engine/net/Http.h"
#include "engine/scene/Scene.h"
#include "foundation/config/Props.h"
#include "net/RequestManager.h"
#include "net/TcpNetworkClient.h"
#include "net/commands/Session.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/services/Account.h"
#include "sandbox/Player.h"
#include "sandbox/Server.h"
#include "tests/Fixture.h"
#include "tests/Until.h"

namespace {

struct PlayTest : CleanTest {};

// The whole way: account, login, play, and a network that fails again and again.
TEST_F(PlayTest, GoesOnAfterEachLostConnection) {
  std::filesystem::path folder = TempFolder();
  Sandbox::Server server(folder / "saves.json", folder);
  auto wait = [&](const std::function<bool()>& condition) {
    return Until(condition, [&] {
      server.Poll();
      Scene::Frame(1 / 60.);
    });
  };

  ResponsePacket<Ptr<UserLoginData>> account;
  Net::Fetch({.url = server.Address() + "user/login",
              .body = R"({"account": "anna", "password": "secret"})",
              .contentType = "text/plain"},
             nullptr, [&](const HttpReply& reply) { Json::Read(reply.text, account); });
  ASSERT_TRUE(wait([&] { return bool(account.Data); }));

  auto& store = EditState();
  auto& session = RequestManager::Instance();
  store.RegisterEvent();
  bool connected = false;
  session.ConnectToServer(account.Data->url, account.Data->port, account.Data->access_token,
                          [&] { connected = true; });
  ASSERT_TRUE(wait([&] { return connected; }));
  std::string role;
  Commands::InitPlayer("Anna", 10001, [&](const std::string& id) { role = id; });
  ASSERT_TRUE(wait([&] { return !role.empty(); }));

  auto& player = server.FindPlayer(role);
  for (int round = 1; round <= 3; ++round) {
    player.Add(Props::Gold, 10);  // told by a push
    ASSERT_TRUE(
        wait([&] { return store.ServerData->GetPropsCount(Props::Gold) == 15 * round - 5; }));
    server.Fault("disconnect HeartCheck 1");
    Commands::HeartBeat();
    ASSERT_TRUE(wait([&] { return !session.IsReconnected(); }));
    player.Add(Props::Gold, 5);  // while nobody listens
    ASSERT_TRUE(wait([&] { return session.IsReconnected(); }));
    EXPECT_TRUE(wait([&] { return store.ServerData->GetPropsCount(Props::Gold) == 15 * round; }));
  }
  EXPECT_EQ(store.ServerData->Name, "Anna");
}

}  // namespace
