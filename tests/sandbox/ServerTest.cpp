/*
 * Drives a sandbox server from outside, through its web socket, its HTTP services and plain TCP
 * connections. Server and clients share one thread, so nothing is answered until the server is
 * polled, which Wait does until a condition holds. Client turns the frames it receives into short
 * event names, whose order the tests compare. Each test has a temporary folder, and Restart opens
 * a new server on it, so that what is still there afterwards must have come from the save.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include <deque>
#include <filesystem>
#include <optional>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/net/Http.h"
#include "engine/net/WebSocket.h"
#include "net/Packets.h"
#include "records/services/Account.h"
#include "sandbox/Handler.h"
#include "sandbox/Server.h"
#include "sandbox/wire/Tcp.h"
#include "tests/Fixture.h"
#include "tests/Until.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

struct Session {
  std::string RoleId, SessionId, Name;
  bool IsRoleInit = false;
  FIELDS(RoleId, SessionId, Name, IsRoleInit)
};

// As thin as a client can be.
struct Client {
  std::vector<std::string> events;  // "ReadMail 200" for replies, names of pushes, "closed 1005"
  std::string text;                 // of the last frame
  Session session;
  // Declared last, so that the members its callbacks write to exist before it and outlive it. The
  // callbacks hold `this`, so a Client must stay where it was made.
  WebSocket socket;

  // The first packet is turned into text at once and needn't outlive the constructor. The lambda's
  // `text` is its own copy and not the member of that name.
  template <class Packet>
  Client(int port, const Packet& first)
      : socket(fmt::format("ws://127.0.0.1:{}", port),
               {.opened = [this, text = Json::Write(first)] { socket.Send(text); },
                .received = [this](const std::string& bytes) { Receive(bytes); },
                .closed =
                    [this](int code, const std::string&) {
                      events.push_back(fmt::format("closed {}", code));
                    }}) {}

  void Receive(const std::string& bytes) {
    ResponsePacket<Session> frame;
    // Every frame is read as if it held a Session. Where the data has another shape, the problems
    // go into this list, which nobody looks at.
    std::vector<std::string> ignored;
    Json::Read(bytes, frame, {.problems = &ignored});
    if (frame.Event == "ActivityEntrances") return;  // follows every login
    text = bytes;
    if (frame.Event == "GameInit") session = frame.Data;
    // Replies repeat the id of their request, while pushes have none.
    events.push_back(frame.UniqueRandomId.empty()
                         ? frame.Event
                         : fmt::format("{} {}", frame.UniqueRandomId, frame.ResultCode));
  }

  void Send(const std::string& command, const std::string& arguments = {}) {
    GameMainPacket packet;
    packet.Event = "GameMain";
    // The command also serves as the id, which is why its reply shows up as "HeartCheck 200".
    // Several requests of one command can be told apart by their order alone.
    packet.UniqueRandomId = packet.Cmd = command;
    packet.Param = arguments;
    socket.Send(Json::Write(packet));
  }
};

struct ServerTest : CleanTest {
  std::string folder = TempFolder();
  std::optional<Sandbox::Server> server;

  ServerTest() { Restart(); }
  void Restart() {
    server.reset();
    server.emplace(folder + "/saves.json", folder + "/package");
  }

  bool Wait(const std::function<bool()>& condition) {
    return Until(condition, [this] { server->Poll(); });
  }
  // This looks through all events so far, so tests clear the list before they wait for something
  // that has already happened once.
  bool Saw(const Client& client, const std::string& event) {
    return Wait([&] { return std::count(client.events.begin(), client.events.end(), event) > 0; });
  }

  HttpReply Ask(const std::string& path, const std::string& body = {}) {
    std::optional<HttpReply> reply;
    // The address ends with a slash, so paths are given without a leading one.
    Net::Fetch({.url = server->Address() + path, .body = body, .contentType = "text/plain"},
               nullptr, [&](const HttpReply& came) { reply = came; });
    EXPECT_TRUE(Wait([&] { return reply.has_value(); }));
    return *reply;
  }
  // What the account service answers: no data when it refuses.
  Ptr<UserLoginData> Account(const std::string& name, const std::string& path = "user/create",
                             const std::string& password = "") {
    ResponsePacket<Ptr<UserLoginData>> reply;
    Json::Read(Ask(path, Json::Write(LoginData{.account = name, .password = password})).text,
               reply);
    EXPECT_EQ(reply.ResultCode == 200, bool(reply.Data));
    return reply.Data;
  }
  LoginPacket Login(const std::string& name = "anna") {
    LoginPacket packet;
    packet.Event = packet.UniqueRandomId = "Login";
    // The account must exist or be granted here. Asking again for the same name gives the same
    // account, on which the tests that log in twice rely.
    packet.AccessToken = Account(name)->access_token;
    return packet;
  }
};

TEST_F(ServerTest, MakesTheFirstAccountAtItsLoginAndOthersWhenAsked) {
  auto made = Account("anna", "user/login");
  EXPECT_EQ(made->is_new, 1);
  EXPECT_EQ(made->port, server->Port());
  Restart();
  auto again = Account("anna", "user/login");
  EXPECT_EQ(again->is_new, 0);
  EXPECT_EQ(again->uid, made->uid);
  // Logging in makes an account by itself for the first name. Once there is one, another name has
  // to be created first, unless a password comes with it.
  EXPECT_FALSE(Account("ben", "user/login"));
  EXPECT_NE(Account("ben")->uid, made->uid);
  EXPECT_TRUE(Account("carl", "user/login", "secret")) << "another program's client can't ask";
}

TEST_F(ServerTest, AnswersCommandsOfPlayersWhoHaveLoggedIn) {
  Client client(server->Port(), Login());
  ASSERT_TRUE(Saw(client, "GameInit"));
  EXPECT_FALSE(client.session.IsRoleInit);
  client.Send("InitPlayer", "Anna,10001");
  client.Send("InitPlayer", "Anna,10001");
  // Replies come in the order of the requests, so this one shows that both before it have been
  // answered.
  client.Send("HeartCheck");
  ASSERT_TRUE(Saw(client, "HeartCheck 200"));
  // These pushes aren't part of the exchange that is compared here.
  std::erase_if(client.events, [](auto& event) { return event == "Chat" || event == "Remind"; });
  // What a command pushes goes out before its own reply, hence the second GameInit ahead of
  // "InitPlayer 200". The repeated command is refused, but not logged as an error.
  EXPECT_THAT(client.events, ElementsAre("Login 200", "GameInit", "GameInit", "InitPlayer 200",
                                         "InitPlayer 500", "HeartCheck 200"));
  EXPECT_TRUE(TakeErrors().empty());

  client.Send("Unheard");
  client.Send("InitPlayer", "Anna");
  client.Send("InitPlayer", "Anna,10001,1");
  client.Send("InitPlayer", "Anna,first");
  client.socket.Send("not a packet");
  // The broken packet was sent last, so its error in the log means that the other four are there
  // too.
  ASSERT_TRUE(Wait([&] { return logWatch.Contains("no packet"); }));
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("Unheard: unknown"), HasSubstr("few"), HasSubstr("many"),
                          HasSubstr("first"), HasSubstr("no packet")));
  EXPECT_EQ(client.socket.GetState(), WebSocket::State::Open);
}

struct Visits {
  List<std::string> Names;
  FIELDS(Names)
};

// Buys `count` pieces and notes for whom.
Sandbox::Command buy("TestBuy", [](Sandbox::Player& player, int32_t prop, int64_t count,
                                   List<std::string> names) {
  // This comes before the names are noted: when the player has too few pieces, the command fails
  // and its names are left out, as with "carl" below.
  player.Add(prop, count);
  auto& visits = player.Own<Visits>("Visits");
  for (auto& name : names) visits.Names.push_back(name);
  return visits.Names;
});

TEST_F(ServerTest, GivesHandlersTypedArgumentsAndSavedRecords) {
  Client client(server->Port(), Login());
  ASSERT_TRUE(Saw(client, "GameInit"));
  client.events.clear();
  client.Send("TestBuy", "10001,5");
  client.Send("TestBuy", "10001,-2,anna,ben");
  client.Send("TestBuy", "10001,-4,carl");
  ASSERT_TRUE(Saw(client, "TestBuy 500"));
  // 5 - 2 leaves 3 pieces, so taking 4 is refused, and no AssertsUpdate is pushed for it.
  EXPECT_THAT(client.events, ElementsAre("AssertsUpdate", "TestBuy 200", "AssertsUpdate",
                                         "TestBuy 200", "TestBuy 500"));
  Restart();
  Client again(server->Port(), Login());
  ASSERT_TRUE(Saw(again, "GameInit"));
  EXPECT_THAT(again.text, HasSubstr(R"("Asserts":{"10001":3})"));
  again.Send("TestBuy", "10001,0,dora");
  ASSERT_TRUE(Saw(again, "TestBuy 200"));
  EXPECT_THAT(again.text, HasSubstr(R"("Data":["anna","ben","dora"])"));
}

TEST_F(ServerTest, LimitsNamesAndAccounts) {
  EXPECT_FALSE(Account(""));
  EXPECT_FALSE(Account("publisher:7"));
  std::string longest(64, 'a');
  EXPECT_TRUE(Account(longest));
  EXPECT_FALSE(Account(longest + "a"));
  // Starts at 1 for the account with the longest name. The names "1" to "99" make it 100, and the
  // next is refused.
  int made = 1;
  while (made < 1000 && Account(std::to_string(made))) ++made;
  EXPECT_EQ(made, 100);
}

// A connection as another program would make it.
struct Stranger {
  int peer = socket(AF_INET, SOCK_STREAM, 0);

  explicit Stranger(int port) {
    sockaddr_in address{.sin_family = AF_INET,
                        .sin_port = htons(uint16_t(port)),
                        .sin_addr = {htonl(INADDR_LOOPBACK)}};
    EXPECT_EQ(connect(peer, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  }
  // A copy would close the same descriptor a second time.
  Stranger(const Stranger&) = delete;
  ~Stranger() { close(peer); }

  void Ask(const std::string& headers = {}) const {
    // Each header in `headers` must bring its own line end, as the one added here makes the empty
    // line that ends the request.
    std::string request = "GET /server/list HTTP/1.1\r\nHost: here\r\n" + headers + "\r\n";
    send(peer, request.data(), request.size(), 0);
  }
  // Returns nothing until something has come, and an empty text once the connection has ended.
  std::optional<std::string> Read() const {
    // Twelve bytes are just the length of "HTTP/1.1 200", so the first read ends with the status.
    // It mustn't wait, since the server runs in the same thread and couldn't answer meanwhile.
    char bytes[12];
    ssize_t size = recv(peer, bytes, sizeof bytes, MSG_DONTWAIT);
    return size < 0 ? std::nullopt : std::optional(std::string(bytes, size_t(size)));
  }
};

TEST_F(ServerTest, RefusesRequestsOfWebPages) {
  Sandbox::ListenOnTcp(server->Port());
  auto statusOf = [&](const std::string& headers) {
    Stranger stranger(server->Port());
    stranger.Ask(headers);
    std::optional<std::string> reply;
    Wait([&] { return (reply = stranger.Read()).has_value(); });
    return reply.value_or("");
  };
  std::string origin = "Origin: https://example.com\r\n";
  EXPECT_THAT(statusOf(""), HasSubstr("200"));
  EXPECT_THAT(statusOf(origin), HasSubstr("403"));
  EXPECT_THAT(statusOf(origin + "Connection: Upgrade\r\nUpgrade: websocket\r\n"), HasSubstr("403"));
}

TEST_F(ServerTest, OtherProgramsReachItOnlyWhenItListens) {
  // Tries the descriptors of this process for a listening socket. For a number that isn't open,
  // getsockopt fails and `found` stays 0.
  auto listens = [] {
    int found = 0;
    for (int descriptor = 0; descriptor < 1000 && !found; ++descriptor) {
      socklen_t size = sizeof found;
      getsockopt(descriptor, SOL_SOCKET, SO_ACCEPTCONN, &found, &size);
    }
    return found != 0;
  };
  EXPECT_TRUE(Ask("server/list"));
  // The request above was answered without a listening socket, so the tests' own clients don't
  // need one.
  EXPECT_FALSE(listens());
  Sandbox::ListenOnTcp(server->Port());
  EXPECT_TRUE(listens());
}

TEST_F(ServerTest, NeitherIdleConnectionsNorErrorsEndTheAccepting) {
  Sandbox::ListenOnTcp(server->Port());
  // A deque adds elements without moving the others, which a Stranger doesn't allow.
  std::deque<Stranger> idle;
  for (int i = 0; i < 220; ++i) idle.emplace_back(server->Port());
  size_t ended = 0;
  EXPECT_TRUE(Wait([&] {
    for (auto& each : idle) ended += each.Read() == "";
    return ended >= 20;
  }));
  EXPECT_TRUE(Account("anna"));
  idle.clear();
  for (int i = 0; i < 100; ++i) server->Poll();  // so that it notices

  // The system completes this connection before the server accepts it, so it is still waiting when
  // the descriptors run out.
  Stranger late(server->Port());
  rlimit limit;
  getrlimit(RLIMIT_NOFILE, &limit);
  // Only the soft limit drops to 0. The hard one stays, as otherwise the old limit couldn't be set
  // again.
  rlimit none{0, limit.rlim_max};
  setrlimit(RLIMIT_NOFILE, &none);
  // Accepting needs a new descriptor, so it fails in these polls. The server has to try again once
  // the limit is back, or `late` would get no answer.
  for (int i = 0; i < 10; ++i) server->Poll();
  setrlimit(RLIMIT_NOFILE, &limit);
  late.Ask();
  EXPECT_TRUE(Wait([&] { return late.Read().value_or("").ends_with("200"); }));
}

// TCP would wait for acknowledgements now and then, and runs wouldn't repeat.
TEST_F(ServerTest, WhatIsSentArrivesInTheNextPoll) {
  Client client(server->Port(), Login());
  ASSERT_TRUE(Saw(client, "GameInit"));
  for (int round = 0; round < 100; ++round) {
    // Every tenth round sends 30 requests at once, the others a single one.
    int burst = round % 10 == 9 ? 30 : 1;
    client.events.clear();
    for (int i = 0; i < burst; ++i) client.Send("HeartCheck");
    // The three polls carry the requests out, let the server answer and bring the replies in.
    // There is no Wait here, so that anything slower fails.
    Net::Poll();
    server->Poll();
    Net::Poll();
    ASSERT_EQ(std::ranges::count(client.events, "HeartCheck 200"), burst) << "round " << round;
  }
}

TEST_F(ServerTest, RefusesStrangers) {
  LoginPacket stranger;
  stranger.UniqueRandomId = stranger.Event = "Login";
  stranger.AccessToken = "made up";
  Client client(server->Port(), stranger);
  // Code 1005 stands for a close frame without a code, so the server has ended the connection in
  // an orderly way, after its refusal.
  ASSERT_TRUE(Saw(client, "closed 1005"));
  EXPECT_EQ(client.events[0], "Login 401");

  HeartCheckPacket first;
  first.UniqueRandomId = first.Event = "HeartCheck";
  Client silent(server->Port(), first);
  EXPECT_TRUE(Saw(silent, "HeartCheck 401"));
}

TEST_F(ServerTest, ResumesASessionEvenAfterACrash) {
  Client client(server->Port(), Login());
  ASSERT_TRUE(Saw(client, "GameInit"));
  client.Send("InitPlayer", "Anna,10001");
  ASSERT_TRUE(Saw(client, "InitPlayer 200"));
  // Moves the clock on, so that the next poll writes the save while the server is still running.
  Time::Advance(3);
  server->Poll();
  auto saved = *Files::Read(folder + "/saves.json");
  EXPECT_THAT(saved, Not(HasSubstr(client.session.SessionId)));
  using std::filesystem::perms;
  EXPECT_EQ(std::filesystem::status(folder + "/saves.json").permissions(),
            perms::owner_read | perms::owner_write);
  server.reset();
  // Puts back the save from before the shutdown, so that anything written only on an orderly end
  // is lost, as in a crash.
  Files::Write(folder + "/saves.json", saved);
  Restart();

  ReconnectPacket packet;
  packet.Event = packet.UniqueRandomId = "Login";
  packet.RoleId = client.session.RoleId;
  packet.SessionId = client.session.SessionId;
  Client back(server->Port(), packet);
  ASSERT_TRUE(Saw(back, "GameInit"));
  EXPECT_EQ(back.session.Name, "Anna");
  // The session is known again after the restart, although its id doesn't stand in the save as
  // plain text.
  EXPECT_EQ(back.session.SessionId, client.session.SessionId);

  // A new login takes over the account: the older connection is told and closed, and its session
  // can't be resumed any more.
  Client elsewhere(server->Port(), Login());
  ASSERT_TRUE(Saw(back, "closed 1005"));
  EXPECT_THAT(back.events, Contains("GameLoginDup"));
  Client late(server->Port(), packet);
  EXPECT_TRUE(Saw(late, "Login 401"));
}

TEST_F(ServerTest, FailsByOrder) {
  Client client(server->Port(), Login());
  ASSERT_TRUE(Saw(client, "GameInit"));
  client.events.clear();
  // Each of the three faults uses up one request: one gets a 500, one no reply and one a reply two
  // seconds late. The fourth is answered as usual, which makes two events at first and three in
  // the end.
  server->Fault("refuse HeartCheck 1");
  server->Fault("drop HeartCheck 1");
  server->Fault("delay HeartCheck 2 1");
  for (int i = 0; i < 4; ++i) client.Send("HeartCheck");
  ASSERT_TRUE(Wait([&] { return client.events.size() == 2; }));
  EXPECT_THAT(client.events, ElementsAre("HeartCheck 500", "HeartCheck 200"));
  Time::Advance(2.1);
  ASSERT_TRUE(Wait([&] { return client.events.size() == 3; }));

  server->Fault("disconnect 100%");
  client.Send("HeartCheck");
  // Code 1006 means that the connection broke off without a close frame.
  EXPECT_TRUE(Saw(client, "closed 1006"));
  EXPECT_FALSE(Ask("user/login", "{}"));
  server->Fault("clear");
  EXPECT_TRUE(Ask("user/login", "{}"));

  server->Fault("refuse connect 1");
  EXPECT_TRUE(Saw(Client(server->Port(), HeartCheckPacket()), "closed 1006"));
  server->Fault("explode");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("explode")));

  server->Fault("delay user/login 9");
  std::string error;
  Net::Fetch({.url = server->Address() + "user/login"}, nullptr,
             [&](const HttpReply& reply) { error = reply.error; });
  // These polls bring the request to the server, where the delay holds it back. Ending that server
  // must give the caller an error instead of leaving him without an answer.
  for (int i = 0; i < 100; ++i) server->Poll(), Net::Poll();
  Restart();
  EXPECT_TRUE(Wait([&] { return !error.empty(); }));
}

TEST_F(ServerTest, HandsOutPackageFilesAndNoOthers) {
  ExpectError("no service x");
  std::string content(1'000'000, 'x');
  Files::Write(folder + "/package/bundle", content);
  // Lies beside the package folder, where the path with ".." would lead.
  Files::Write(folder + "/private", "secret");
  EXPECT_EQ(Ask("package/bundle").text, content);
  for (auto* path :
       {"package/none", "package/../private", "package//etc/passwd", "package/", "x"}) {
    EXPECT_THAT(Ask(path).error, HasSubstr("404")) << path;
  }
}

}  // namespace
