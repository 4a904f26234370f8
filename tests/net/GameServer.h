#pragma once

#include <gmock/gmock.h>

#include <optional>

#include "data/DataManager.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "net/RequestManager.h"
#include "net/TcpNetworkClient.h"
#include "records/Player.h"
#include "sandbox/wire/Listener.h"
#include "tests/Fixture.h"
#include "tests/Until.h"
#include "ui/UIManager.h"
#include "ui/common/NetLoadingUI.h"
#include "ui/common/TipsUIView.h"

// A game server that does what a test says, and a client with a screen and a clock of its own.
struct GameServerTest : CleanTest {
  // Of whatever kind.
  struct Packet : GameMainPacket {
    std::string AccessToken, Account, Password, RoleId, SessionId, RoomId, Content;
    FIELDS_OF(GameMainPacket, AccessToken, Account, Password, RoleId, SessionId, RoomId, Content)
  };

  std::optional<Sandbox::Answer> welcome{std::in_place};  // none: whoever connects has to wait
  int visits = 0;
  std::vector<Packet> packets;
  Ref<Sandbox::Line> line;
  Sandbox::Listener server{{.visited =
                                [this](const Sandbox::Visit& visit) {
                                  ++visits;
                                  if (welcome) visit.answer(*welcome);
                                },
                            .received =
                                [this](Sandbox::Line& from, const std::string& text) {
                                  line = &from;
                                  Json::Read(text, packets.emplace_back());
                                }}};

  GameServerTest() {
    Scene::Clear();
    UIManager::Instance().ClearUIAll();
    Views::Define("UIRoot", R"(<View><Canvas name="UIRoot"><_UICanvasBinder/>
      <Canvas name="TopCanvas" anchor="fill"/><Canvas name="PopupCavas" anchor="fill"/>
      <Canvas name="MaskCanvas" anchor="fill"/></Canvas></View>)");
    Views::Define("NetLoadingUI", "<View><Node name='NetLoadingUI'/></View>");
    Views::Define("NetWaitingSign", "<View><Node name='NetWaitingSign'/></View>");
    Views::Define("TipsUIView",
                  "<View><Node><Text name='ContentText'/><Image "
                  "name='OKBtn'><_Button/></Image></Node></View>");
    UIManager::Instance().Init();
    TcpNetworkClient::ClearCallback();
  }

  void ConnectToServer(std::function<void()> callback = nullptr) {
    RequestManager::Instance().ConnectToServer("127.0.0.1", server.Port(), "token", callback);
  }
  void Push(const std::string& event, const std::string& data) {
    line->Send(fmt::format(R"({{"Event":"{}","ResultCode":200,"Data":{}}})", event, data));
  }
  void Reply(const Packet& packet, const std::string& data, int code = 200) {
    line->Send(fmt::format(R"({{"UniqueRandomId":"{}","ResultCode":{},"Message":"why","Data":{}}})",
                           packet.UniqueRandomId, code, data));
  }
  // Waits for the network only: no time passes for the client.
  bool Wait(const std::function<bool()>& condition) {
    return Until(condition, [this] { server.Poll(); });
  }
  bool Received(size_t count) {
    return Wait([&] { return packets.size() >= count; });
  }
  // Waits until each side has read all that the other has sent.
  void Settle() {
    auto done = std::make_shared<bool>(false);
    auto marker = NewPacket<BasePacket>("Marker");
    TcpNetworkClient::SendData(marker, {.reply = [done](auto&) { *done = true; }});
    ASSERT_TRUE(Wait([&] { return !packets.empty() && packets.back().Event == "Marker"; }));
    Reply(packets.back(), "null");
    packets.pop_back();
    ASSERT_TRUE(Wait([&] { return *done; }));
  }
  // With a session, and nothing on its way.
  void LogIn() {
    ConnectToServer();
    ASSERT_TRUE(Received(1));
    Reply(packets[0], "null");
    Push("GameInit", R"({"RoleId":"7","SessionId":"s","GameData":{"IdActivityClick":1009}})");
    ASSERT_TRUE(Received(3));
    Reply(packets[1], "{}");
    Reply(packets[2], "{}");
    auto& player = DataManager::Instance().ServerData;
    ASSERT_TRUE(Wait([&] { return player->DragonData && player->Talent; }));
    packets.clear();
  }

  static void Pass(double seconds) {
    for (; seconds > 0; seconds -= 0.125) Scene::Frame(0.125);
  }
  static bool Covered() { return Scene::Find("NetLoadingUI"); }
  static std::string Notice() {
    auto* tips = UIManager::Instance().Get<TipsUIContext>();
    return tips && tips->View() ? tips->View()->Content : "";
  }
};
