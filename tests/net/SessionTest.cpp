#include <algorithm>

#include "boot/GameBehaviour.h"
#include "engine/assets/Assets.h"
#include "engine/base/Acting.h"
#include "engine/base/EventBus.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/base/Texts.h"
#include "engine/net/Net.h"
#include "foundation/DeviceHelper.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Arena.h"
#include "net/commands/Profile.h"
#include "net/commands/Session.h"
#include "net/commands/Talents.h"
#include "records/growth/Talent.h"
#include "tests/engine/RawServer.h"
#include "tests/net/GameServer.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct SessionTest : GameServerTest {
  int resumed = 0;
  EventBus::Handle handle =
      Events.Register(GameEventDef::EVENT_NET_RECONNECT, [this] { ++resumed; });
  std::function<bool(const std::string&)> reachable = Net::Reachable;

  SessionTest() {
    Texts::AddTable(
        Texts::Selected(), "Common",
        R"({"server_disconnect":"lost","server_no_answer":"silent","no_network":"offline",
            "answer_lost":"unknown"})");
  }
  ~SessionTest() override {
    handle.Unregister();
    Net::Reachable = reachable;
  }

  bool Lost() {
    return Wait([] { return !TcpNetworkClient::IsOpen() && !TcpNetworkClient::IsConnecting(); });
  }
  std::vector<std::string> Sent() {
    std::vector<std::string> names;
    for (auto& each : std::exchange(packets, {}))
      names.push_back(each.Cmd.empty() ? each.Event : each.Cmd);
    return names;
  }
};

TEST_F(SessionTest, BeginsWithTheFirstStateOfThePlayer) {
  int connected = 0;
  ConnectToServer([&] { ++connected; });
  ASSERT_TRUE(Received(1));
  EXPECT_EQ(packets[0].AccessToken, "token");
  Push("GameInit", R"({"RoleId":"7","SessionId":"s"})");
  Push("GameInit", R"({"RoleId":"8","SessionId":"t"})");
  ASSERT_TRUE(Received(5));
  EXPECT_THAT(Sent(), ElementsAre("Login", "GetDragonData", "GetTalentData", "GetDragonData",
                                  "GetTalentData"));
  EXPECT_EQ(connected, 1);
  EXPECT_EQ(DataManager::Instance().ServerData->RoleId, "8");
  EXPECT_TRUE(RequestManager::Instance().IsReconnected());
}

TEST_F(SessionTest, OnlyAnAcceptedLoginHandsOverItsToken) {
  std::vector<std::string> tokens;
  for (int code : {401, 200}) {
    TcpNetworkClient::CloseConnection();
    packets.clear();
    TcpNetworkClient::Connect(
        fmt::format("ws://127.0.0.1:{}", server.Port()), NewPacket<BasePacket>("Login"),
        {.token = [&](const std::string& token) { tokens.push_back(token); }});
    ASSERT_TRUE(Received(1));
    line->Send(fmt::format(R"({{"UniqueRandomId":"{0}","ResultCode":{1},"Token":"t{1}"}})",
                           packets[0].UniqueRandomId, code));
    Settle();
  }
  EXPECT_THAT(tokens, ElementsAre("t200"));
  TcpNetworkClient::CloseConnection();
}

TEST_F(SessionTest, ASecondLoginLeavesAnOpenConnectionAlone) {
  LogIn();
  ConnectToServer();
  Settle();
  EXPECT_EQ(visits, 1);
  EXPECT_THAT(Sent(), IsEmpty());
}

TEST_F(SessionTest, PreloadsEachScreenOnceAMomentApart) {
  auto screens = std::ranges::count_if(Assets::Current().Tagged("views"),
                                       [](auto key) { return key.ends_with("UIView"); });
  ASSERT_GT(screens, 10);
  Pass(0.25);
  RequestManager::Instance().PreloadViewAssets();
  constexpr int kFramesPerSecond = 40;
  int loads = 0, loadsInFirstSecond = 0;
  for (int frame = 0; frame < screens * kFramesPerSecond / 4; ++frame) {
    loads += Assets::Busy();
    if (frame < kFramesPerSecond) loadsInFirstSecond = loads;
    Assets::Poll();
    Scene::Frame(1.0 / kFramesPerSecond);
  }
  EXPECT_EQ(loads, screens);
  EXPECT_LE(loadsInFirstSecond, 10);
}

TEST_F(SessionTest, TellsThePlayerWhyALoginFails) {
  const struct {
    const char* notice;
    std::function<void()> happens;
  } cases[] = {
      {"why",
       [&] {
         ASSERT_TRUE(Received(1));
         Reply(packets[0], "null", 401);
       }},
      {"silent", [&] { welcome = Sandbox::Answer{.cut = true}; }},
      {"silent",
       [&] {
         welcome.reset();
         ASSERT_TRUE(Wait([&] { return visits == 3; }));
         Pass(9);
         EXPECT_TRUE(TcpNetworkClient::IsConnecting());
         Pass(1.25);
       }},
      {"offline", [&] { Net::Reachable = [](const std::string&) { return false; }; }},
  };
  for (auto& [notice, happens] : cases) {
    SCOPED_TRACE(notice);
    UIManager::Instance().Close<TipsUIContext>();
    NetLoadingUI::ShowLoading("Connect");
    if (notice == std::string("offline")) happens();
    ConnectToServer();
    if (notice != std::string("offline")) happens();
    ASSERT_TRUE(Lost());
    Pass(0.5);
    EXPECT_EQ(Notice(), notice);
    EXPECT_FALSE(Covered());
  }
}

TEST_F(SessionTest, ResumesALostConnectionAndSendsNothingTwice) {
  LogIn();
  for (int round = 1; round <= 3; ++round) {
    std::vector<std::string> answers;
    auto note = [&](const Ptr<TalentDetail>& talent) {
      answers.push_back(std::to_string(talent->ConfigId));
    };
    Commands::UpgradeTalent(1, note);
    ASSERT_TRUE(Received(1));
    line->Cut();
    ASSERT_TRUE(Lost());
    Commands::UpgradeTalent(2, note);  // waits for the connection
    EXPECT_FALSE(RequestManager::Instance().IsReconnected());

    Pass(0.125);
    ASSERT_TRUE(Received(2));
    EXPECT_EQ(packets[1].RoleId + packets[1].SessionId, "7s");
    Pass(0.125);
    EXPECT_EQ(resumed, round - 1);
    Reply(packets[1], "null");
    Settle();
    Pass(0.75);
    EXPECT_EQ(resumed, round);
    EXPECT_TRUE(RequestManager::Instance().IsReconnected());
    ASSERT_TRUE(Received(3));
    Reply(packets[2], R"({"ConfigId":2})");
    ASSERT_TRUE(Wait([&] { return !answers.empty(); }));
    EXPECT_THAT(answers, ElementsAre("2"));
    EXPECT_THAT(Sent(), ElementsAre("UpgradeTalent", "Login", "UpgradeTalent"));
    Pass(3);
    EXPECT_FALSE(Covered());
  }
}

TEST_F(SessionTest, WaitsForAServerThatHasGone) {
  LogIn();
  visits = 0;
  welcome = Sandbox::Answer{.cut = true};
  line->Cut();
  ASSERT_TRUE(Lost());
  for (int second = 0; second < 30; ++second) {
    Pass(1);
    ASSERT_TRUE(Lost());
  }
  EXPECT_THAT(visits, testing::AllOf(testing::Ge(28), testing::Le(30)));
  EXPECT_TRUE(Covered());

  // Now it accepts connections and says nothing: each is left alone for ten seconds.
  visits = 0;
  welcome.reset();
  Pass(1);
  ASSERT_TRUE(Wait([&] { return visits == 1; }));
  Pass(9);
  EXPECT_TRUE(TcpNetworkClient::IsConnecting());
  welcome.emplace();
  Pass(3);
  ASSERT_TRUE(Received(1));
  Reply(packets[0], "null");
  Settle();
  Pass(0.75);
  EXPECT_EQ(resumed, 1);
  EXPECT_FALSE(Covered());

  // What fails every request doesn't reach the attempts that came to nothing.
  bool failed = false;
  Commands::Getgif("code", {}, [&](int32_t, const std::string&) { failed = true; });
  ASSERT_TRUE(Received(2));
  Reply(packets[1], "null", 0);
  ASSERT_TRUE(Wait([&] { return failed; }));
  EXPECT_TRUE(RequestManager::Instance().IsReconnected());
  Pass(0.25);
  EXPECT_EQ(Notice(), "");
}

TEST_F(SessionTest, TriesAgainWhenAResumeIsNotAnswered) {
  LogIn();
  line->Cut();
  ASSERT_TRUE(Lost());
  Pass(0.125);
  ASSERT_TRUE(Received(1));
  Reply({}, "null", 0);  // meant for other requests
  for (int second = 0; second < 9; ++second) {
    server.Poll();
    Pass(1);
  }
  EXPECT_FALSE(RequestManager::Instance().IsReconnected());
  EXPECT_TRUE(Covered());
  packets.clear();
  Pass(1.5);
  ASSERT_TRUE(Received(1));
  Push("GameInit", R"({"RoleId":"7","SessionId":"s"})");
  Settle();
  EXPECT_EQ(resumed, 1);
  EXPECT_FALSE(Covered());
}

TEST_F(SessionTest, OutlivesCodeZeroWhenTheLoginGotNoReply) {
  ConnectToServer();
  ASSERT_TRUE(Received(1));
  Push("GameInit", R"({"RoleId":"7","SessionId":"s"})");
  Reply({}, "null", 0);
  ASSERT_TRUE(Received(3));
  Settle();
  EXPECT_TRUE(RequestManager::Instance().IsReconnected());
}

TEST_F(SessionTest, ASilentServerIsLeftAndOneThatGoesOnWithoutAWordIsKept) {
  LogIn();
  packets.clear();
  // Nothing polls the server, so that it answers no ping.
  Pass(9);
  EXPECT_TRUE(TcpNetworkClient::IsOpen());
  Pass(2);
  EXPECT_FALSE(RequestManager::Instance().IsReconnected());
  ASSERT_TRUE(Received(1));
  EXPECT_EQ(packets[0].SessionId, "s");
  Pass(1.25);
  ASSERT_TRUE(Received(2));  // the heartbeat, whose answer stands for the resume's
  Reply(packets[1], "null");
  Settle();
  Pass(0.75);
  EXPECT_EQ(resumed, 1);
}

TEST_F(SessionTest, AnUnansweredCommandBringsTheStateAnewAndALateReplyStillArrives) {
  LogIn();
  int32_t raised = 0;
  Commands::UpgradeTalent(1, [&](const Ptr<TalentDetail>& talent) { raised = talent->ConfigId; });
  Commands::GetTalentData();  // a query that is lost costs nothing, and is repeated
  ASSERT_TRUE(Received(2));
  auto open = packets[0];
  Ref<Sandbox::Line> before = line;
  packets.clear();
  for (int second = 0; second < 11; ++second) {
    Pass(1);
    Wait([round = 0]() mutable { return ++round > 3; });
  }
  ASSERT_TRUE(Received(3));
  EXPECT_EQ(packets[2].SessionId, "s");
  EXPECT_THAT(Sent(), testing::IsSupersetOf({"GetTalentData", "GetTalentData", "Login"}));
  Push("GameInit", R"({"RoleId":"7","SessionId":"s"})");
  ASSERT_TRUE(Wait([&] { return resumed == 1; }));
  line = before;
  Reply(open, R"({"ConfigId":1})");
  EXPECT_TRUE(Wait([&] { return raised == 1; }));
  // The new state may have had its effect already.
  EXPECT_TRUE(RequestManager::Instance().IsResuming());
}

// A command whose reply can't be used makes the client ask for the state, and what the server says
// about the same command may follow.
TEST_F(SessionTest, TheFormerLineBringsNewsUntilTheNewOneAnswers) {
  LogIn();
  bool answered = false;
  std::vector<int32_t> news;
  TcpNetworkClient::RegisterEventCallback<int32_t>("News", [&](int32_t id) { news.push_back(id); });
  // Another line of the same player is no reason to end the session.
  const char* const endings[] = {"KickOnLine", "BanPlayer", "GameLoginDup"};
  for (auto* ending : endings)
    TcpNetworkClient::RegisterFrameCallback(ending, [&](auto&) { news.push_back(0); });
  Commands::UpgradeTalent(1, [&] { answered = true; });
  ASSERT_TRUE(Received(1));
  auto open = packets[0];
  Ref<Sandbox::Line> former = line;
  RequestManager::Instance().AskForState();
  for (size_t round : {1, 2}) {
    for (auto* ending : endings) Push(ending, "null");
    Push("News", "1");
    EXPECT_TRUE(Wait([&] { return news.size() >= round; }));
    Pass(1.25);
  }
  ASSERT_TRUE(Received(2));
  Push("GameInit", R"({"RoleId":"7","SessionId":"s"})");
  ASSERT_TRUE(Wait([&] { return resumed == 1; }));
  line = former;
  Push("News", "2");
  Reply(open, "null");
  EXPECT_TRUE(Wait([&] { return answered; }));
  EXPECT_THAT(news, ElementsAre(1, 1));
}

TEST_F(SessionTest, AStateThatComesLateOnTheFormerLineLeavesTheNewOneToResume) {
  for (bool isNewLineOpen : {false, true}) {
    LogIn();
    Commands::GetTalentData();  // to be sent again
    ASSERT_TRUE(Received(1));
    Ref<Sandbox::Line> former = line;
    RequestManager::Instance().AskForState();
    if (isNewLineOpen) {
      Pass(1.25);
      ASSERT_TRUE(Received(2));
    }
    auto next = std::exchange(line, former);
    Push("GameInit", R"({"RoleId":"8","SessionId":"s"})");
    ASSERT_TRUE(Wait([] { return DataManager::Instance().ServerData->RoleId == "8"; }));
    EXPECT_TRUE(RequestManager::Instance().IsResuming());

    line = next;
    if (!isNewLineOpen) Pass(1.25);
    ASSERT_TRUE(Received(2));
    EXPECT_THAT(Sent(), ElementsAre("GetTalentData", "Login"));
    Push("GameInit", R"({"RoleId":"7","SessionId":"s"})");
    ASSERT_TRUE(Wait([] { return RequestManager::Instance().IsReconnected(); }));
    Settle();
    // The lost one, and those that follow each state.
    EXPECT_EQ(std::ranges::count(Sent(), "GetTalentData"), isNewLineOpen ? 3 : 2);
    RequestManager::Instance().DisConnectServer();
    packets.clear();
  }
}

TEST_F(SessionTest, ARefusedResumeIsTriedOnceMoreWithoutTheFormerLine) {
  for (bool hasReply : {true, false}) {
    LogIn();
    Ref<Sandbox::Line> former = line;
    RequestManager::Instance().AskForState();
    for (size_t attempt : {1, 2}) {
      EXPECT_EQ(Notice(), "");
      Pass(1.25);
      ASSERT_TRUE(Received(attempt));
      EXPECT_EQ(packets.back().SessionId, "s");
      if (hasReply) Reply(packets.back(), "null", 401);
      line->Close();
      ASSERT_TRUE(Wait([&] { return !former; }));
      ASSERT_TRUE(Lost());
    }
    Pass(0.25);
    EXPECT_EQ(Notice(), "lost");
    UIManager::Instance().Close<TipsUIContext>();
    packets.clear();
  }
}

TEST_F(SessionTest, TheFirstGoodAnswerToARepeatedQueryCounts) {
  LogIn();
  for (int code : {200, 500}) {
    std::vector<std::string> heard;
    Commands::GetTalentData([&] { heard.push_back("data"); },
                            [&](int32_t, const std::string& message) { heard.push_back(message); });
    Pass(4.25);
    ASSERT_TRUE(Received(2));
    EXPECT_NE(packets[0].UniqueRandomId, packets[1].UniqueRandomId);
    EXPECT_LT(packets[0].Timestamp, packets[1].Timestamp);
    Reply(packets[1], "null", 500);
    Settle();
    EXPECT_THAT(heard, IsEmpty());
    Reply(packets[0], "{}", code);
    Settle();
    EXPECT_THAT(heard, ElementsAre(code == 200 ? "data" : "why"));
    packets.clear();
  }
}

TEST_F(SessionTest, NothingIsGivenUpWhileBytesKeepComing) {
  RawServer slow;
  slow.reply =
      "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
      "Sec-WebSocket-Accept: {accept}\r\n\r\n";
  const std::string address = slow.Address("ws");
  auto sendState = [&](bool hasSession) {
    ASSERT_TRUE(Until([] { return TcpNetworkClient::IsOpen(); }, [&] { slow.Poll(); }));
    const std::string state =
        R"({"Event":"GameInit","ResultCode":200,"Data":{"RoleId":"7","SessionId":"s"}})";
    for (char byte : "\x82" + std::string(1, char(state.size())) + state) {
      ASSERT_EQ(RequestManager::Instance().IsReconnected(), hasSession);
      slow.Send({byte});
      Net::Poll();
      Pass(0.5);
    }
    EXPECT_TRUE(RequestManager::Instance().IsReconnected());
  };
  RequestManager::Instance().ConnectToServer(
      "127.0.0.1", std::stoi(address.substr(address.rfind(':') + 1)), "token", {});
  sendState(false);
  Commands::UpgradeTalent(1);
  sendState(true);
  TcpNetworkClient::LoseConnection(TcpNetworkClient::Loss::Broken);
  Pass(0.125);
  sendState(false);
}

TEST_F(SessionTest, HasAHeartbeatWithoutASessionId) {
  ConnectToServer();
  ASSERT_TRUE(Received(1));
  Push("GameInit", R"({"RoleId":"7"})");
  GameBehaviour::Instance();
  ASSERT_TRUE(Received(3));
  for (int second = 0; second < 16; second += 4) {
    Pass(4);
    Settle();
  }
  EXPECT_THAT(Sent(), testing::Contains("HeartCheck"));
}

TEST_F(SessionTest, EndsWhenTheServerSaysSo) {
  for (bool resume : {false, true}) {
    LogIn();
    if (resume) {
      line->Cut();
      ASSERT_TRUE(Lost());
      Pass(0.125);
      ASSERT_TRUE(Received(1));
      Reply(packets[0], "null", 401);
    } else {
      line->Close();
    }
    ASSERT_TRUE(Lost());
    Pass(2);
    EXPECT_EQ(Notice(), "lost");
    EXPECT_FALSE(Covered());
    EXPECT_FALSE(TcpNetworkClient::IsConnecting());
    EXPECT_FALSE(RequestManager::Instance().IsReconnected());
    EXPECT_EQ(resumed, 0);
    UIManager::Instance().Close<TipsUIContext>();
    packets.clear();
  }
}

TEST_F(SessionTest, AnswersFindTheirRequests) {
  LogIn();
  std::vector<std::string> heard;
  for (int id : {1, 2, 3, 4}) {
    Commands::UpgradeTalent(
        id,
        [&heard, id](const Ptr<TalentDetail>& talent) {
          heard.push_back(fmt::format("{} {}", id, talent->ConfigId));
        },
        [&heard, id](int32_t code, const std::string& message) {
          heard.push_back(fmt::format("{} {} {}", id, code, message));
        });
  }
  ASSERT_TRUE(Received(4));
  Reply(packets[1], R"({"ConfigId":20})");
  Reply(packets[0], R"({"ConfigId":10})");
  Reply(packets[1], R"({"ConfigId":21})");
  line->Send("not JSON");
  line->Send("{}");
  line->Send("[1,2]");
  Reply(packets[2], "null", 500);
  Reply(packets[3], "null", 0);
  ASSERT_TRUE(Wait([&] { return heard.size() == 4; }));
  EXPECT_THAT(heard, ElementsAre("2 20", "1 10", "3 500 why", "4 0 why"));
}

TEST_F(SessionTest, APushBelongsToTheNewestTapThatWaitsForItsAnswerOrHasJustGotIt) {
  LogIn();
  int64_t tap = 0;
  TcpNetworkClient::RegisterFrameCallback("News", [&](auto&) { tap = Acting::Now().number; });
  auto tapOfPush = [&] {
    tap = -1;
    Push("News", "null");
    EXPECT_TRUE(Wait([&] { return tap >= 0; }));
    return tap;
  };
  auto send = [&](const Cause& cause) {
    Acting acting(cause);
    size_t sent = packets.size();
    Commands::ReceiveRankingRewards();
    EXPECT_TRUE(Received(sent + 1));
    return packets.back();
  };

  EXPECT_EQ(tapOfPush(), 0);
  Cause first = Acting::TapOn({}), second = Acting::TapOn({});
  Packet claim = send(first);
  Packet strike = send(Cause());  // one is under way all the time
  EXPECT_EQ(tapOfPush(), first.number);
  Reply(claim, "null");
  Reply(strike, "null");
  EXPECT_EQ(tapOfPush(), first.number);
  Packet late = send(first);
  claim = send(second);
  EXPECT_EQ(tapOfPush(), second.number);
  Reply(claim, "null");
  Pass(0.25);
  EXPECT_EQ(tapOfPush(), second.number);
  Reply(late, "null");
  EXPECT_EQ(tapOfPush(), second.number);
  Pass(0.375);
  EXPECT_EQ(tapOfPush(), first.number);
  Pass(0.25);
  EXPECT_EQ(tapOfPush(), 0);
}

// A reply with code 0 fails all that wait for one.
TEST_F(SessionTest, AHandlerMaySendTheNextCommand) {
  LogIn();
  int failures = 0;
  std::function<void(int32_t, const std::string&)> again = [&](int32_t, const std::string&) {
    if (++failures <= 2) Commands::Getgif("code", {}, again);
  };
  Commands::Getgif("code", {}, again);
  Commands::Getgif("code", {}, again);
  ASSERT_TRUE(Received(2));
  Reply(packets[0], "null", 0);
  ASSERT_TRUE(Received(4));
  EXPECT_EQ(failures, 2);
}

TEST_F(SessionTest, QueuedCommandsTakeTheirTurns) {
  LogIn();
  for (int i = 0; i < 4; ++i) Commands::QueueCrossPlayerInFo("role", std::to_string(i));
  Pass(0.125);
  ASSERT_TRUE(Received(1));
  Pass(0.25);
  ASSERT_TRUE(Received(2));
  RequestManager::Instance().DisConnectServer();
  packets.clear();
  LogIn();
  Pass(1);
  Commands::HeartBeat();
  ASSERT_TRUE(Received(1));
  EXPECT_THAT(Sent(), ElementsAre("HeartCheck"));
}

TEST_F(SessionTest, QueuedCommandsWaitForALostConnection) {
  LogIn();
  line->Cut();
  ASSERT_TRUE(Lost());
  Commands::QueueCrossPlayerInFo("role", "1");
  Pass(0.5);
  ASSERT_TRUE(Received(1));
  Reply(packets[0], "null");
  Settle();
  Pass(0.75);
  ASSERT_TRUE(Received(2));
  EXPECT_THAT(Sent(), ElementsAre("Login", "GetCrossPlayerInFo"));
}

TEST_F(SessionTest, SurvivesBrokenFrames) {
  LogIn();
  auto& store = EditState();
  auto before = store.ServerData;
  // Cut off before its result code, it can't become whole by chance.
  const std::string start = R"({"Event":"GameInit","Data":{"RoleId":"9","SessionId":"x"},)";
  for (int i = 0; i < 10'000; ++i) {
    std::string frame = start.substr(0, Random::Range(0, int(start.size()) + 1));
    for (int garbage = i % 4; garbage > 0; --garbage) frame += char(Random::Range(1, 128));
    line->Send(frame);
  }
  bool answered = false;
  Commands::GetTalentData([&] { answered = true; });
  ASSERT_TRUE(Received(1));
  Reply(packets[0], "{}");
  ASSERT_TRUE(Wait([&] { return answered; }));
  EXPECT_EQ(store.ServerData, before);
}

TEST(Packets, IdsDoNotFollowTheSeed) {
  auto makeIds = [] {
    Random::Seed(0);
    Preferences::DeleteAll();
    std::string idfa = DeviceHelper::GetIdfa();
    return std::pair(idfa, NewPacket<BasePacket>("Login").UniqueRandomId);
  };
  auto first = makeIds(), second = makeIds();
  EXPECT_NE(first.first, second.first);
  EXPECT_NE(first.second, second.second);
}

TEST(Packets, HideSecretsFromTheLog) {
  EXPECT_EQ(MaskSecrets(
                R"({"Token":"a\"b","AccessToken" : "c","X":"Token","sessionId":5,"Password":""})"),
            R"({"Token":***,"AccessToken" : ***,"X":"Token","sessionId":***,"Password":***})");
  EXPECT_EQ(MaskSecrets(R"({"SessionId":"cut)"), R"({"SessionId":***)");
}

}  // namespace
