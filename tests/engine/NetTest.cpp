#include <fmt/format.h>
#include <gmock/gmock.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <optional>

#include "engine/base/Time.h"
#include "engine/net/Http.h"
#include "engine/net/Net.h"
#include "engine/net/WebSocket.h"
#include "tests/Fixture.h"
#include "tests/Until.h"
#include "tests/engine/RawServer.h"

namespace {

using testing::HasSubstr;
using testing::StartsWith;

struct Caller : Object {
  ~Caller() override { Retire(); }
};

struct HttpTest : CleanTest {
  RawServer server;
  std::vector<HttpReply> replies;

  void Fetch(HttpRequest request, Ref<Object> owner = {}) {
    if (request.url.empty()) request.url = server.Address("http");
    Net::Fetch(std::move(request), owner,
               [&](const HttpReply& reply) { replies.push_back(reply); });
  }
  bool Answered(size_t count = 1) {
    return Until([&] { return replies.size() >= count; }, [&] { server.Poll(); });
  }
};

TEST_F(HttpTest, PostsBytesAndReturnsTheText) {
  server.reply = "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello";
  Fetch({.url = server.Address("http") + "user/login?a=b c",
         .body = "{\"a\":1}",
         .contentType = "text/plain"});
  EXPECT_TRUE(replies.empty());
  ASSERT_TRUE(Answered());
  EXPECT_TRUE(replies[0]);
  EXPECT_EQ(replies[0].text, "hello");
  EXPECT_THAT(server.received, StartsWith("POST /user/login?a=b%20c HTTP/1.1\r\n"));
  EXPECT_THAT(server.received, HasSubstr("Content-Type: text/plain\r\n"));
  EXPECT_THAT(server.received, HasSubstr("\r\n\r\n{\"a\":1}"));
}

TEST_F(HttpTest, ReportsEveryFailureOnce) {
  struct Case {
    const char* reply;
    const char* error;
  };
  for (auto& [reply, error] : {
           Case{"HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno", "404"},
           Case{"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf", "partial message"},
           Case{"HTTP/1.1 200 OK\r\nContent-Length: 999999\r\n\r\n", "body limit"},
           Case{"HTTP/1.1 200 OK\r\n\r\nlonger than allowed", "body limit"},
           Case{"what?\r\n\r\n", "bad version"},
           Case{"", "end of stream"},
       }) {
    SCOPED_TRACE(reply);
    replies.clear();
    server.reply = reply;
    server.hangUp = true;
    Fetch({.limit = 10});
    ASSERT_TRUE(Answered());
    EXPECT_THAT(replies[0].error, HasSubstr(error));
    EXPECT_EQ(replies[0].text, "");
  }
  for (auto* url : {"http://127.0.0.1:1/", "no address", "http://[::1"}) {
    replies.clear();
    Fetch({.url = url});
    ASSERT_TRUE(Answered());
    EXPECT_NE(replies[0].error, "") << url;
  }
  for (int i = 0; i < 100; ++i) Net::Poll();
  EXPECT_EQ(replies.size(), 1u);
}

TEST_F(HttpTest, GivesUpAfterSilenceOfTheGivenLength) {
  server.reply = "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf";
  Fetch({.timeout = 10});
  ASSERT_TRUE(Until([&] { return !server.received.empty(); }, [&] { server.Poll(); }));
  Time::Advance(9);
  for (int i = 0; i < 10; ++i) Net::Poll();
  EXPECT_TRUE(replies.empty());
  Time::Advance(11);
  Net::Poll();
  ASSERT_EQ(replies.size(), 1u);
  EXPECT_EQ(replies[0].error, "timed out");
}

TEST_F(HttpTest, ReceivesManyBytesAtOnce) {
  constexpr size_t kSize = 50'000;
  server.reply = fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {}\r\n\r\n", kSize);
  server.reply.append(kSize, 'x');
  int pieces = 0;
  Fetch({.progress = [&](int64_t) { ++pieces; }});
  ASSERT_TRUE(Answered());
  EXPECT_EQ(replies[0].text.size(), kSize);
  EXPECT_LT(pieces, 10);
}

TEST_F(HttpTest, ForgetsRequestsOfDestroyedOwners) {
  server.reply = "HTTP/1.1 200 OK\r\nContent-Length: 1\r\n\r\n1";
  std::optional<Caller> owner(std::in_place);
  Ref<Object> watched = &*owner;
  Fetch({}, watched);
  owner.reset();
  Fetch({}, watched);
  server.reply.back() = '2';
  Fetch({});
  ASSERT_TRUE(Answered());
  for (int i = 0; i < 100; ++i) server.Poll(), Net::Poll();
  ASSERT_EQ(replies.size(), 1u);
  EXPECT_EQ(replies[0].text, "2");
}

TEST_F(HttpTest, DownloadsManyFilesThatAppearWhenComplete) {
  namespace fs = std::filesystem;
  auto folder = fs::temp_directory_path() / fmt::format("net-test-{}", getpid());
  fs::create_directory(folder);
  server.reply = "HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nfirst";
  int started = 0;
  for (int i = 0; i < 99; ++i) {
    Fetch({.file = folder / std::to_string(i),
           .progress = [&](int64_t received) { started += received == 5; }});
  }
  ASSERT_TRUE(Until([&] { return started == 99; }, [&] { server.Poll(); }));
  EXPECT_FALSE(fs::exists(folder / "98"));
  server.Send("other");
  ASSERT_TRUE(Answered(99));
  std::string content;
  std::getline(std::ifstream(folder / "98"), content);
  EXPECT_EQ(content, "firstother");

  server.hangUp = true;
  Fetch({.file = folder / "broken"});
  ASSERT_TRUE(Answered(100));
  EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 99);
  fs::remove_all(folder);
}

const std::string kUpgrade =
    "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
    "Sec-WebSocket-Accept: {accept}\r\n\r\n";

struct WebSocketTest : CleanTest {
  RawServer server;
  std::vector<std::string> events;
  std::optional<WebSocket> socket;

  void Open(const std::string& reply) {
    server.reply = reply;
    socket.emplace(server.Address("ws"),
                   WebSocket::Events{
                       .opened = [&] { events.push_back("open"); },
                       .received = [&](const std::string& bytes) { events.push_back(bytes); },
                       .failed = [&](const std::string&) { events.push_back("error"); },
                       .closed =
                           [&](int code, const std::string& reason) {
                             events.push_back(fmt::format("closed {} {}", code, reason));
                           },
                   },
                   1000);
  }
  bool Saw(const std::string& event) {
    return Until([&] { return !events.empty() && events.back().starts_with(event); },
                 [&] { server.Poll(); });
  }
};

TEST_F(WebSocketTest, CarriesMessagesBothWays) {
  Open(kUpgrade + "\x81\x04text");
  EXPECT_EQ(socket->GetState(), WebSocket::State::Connecting);
  socket->Send("dropped");
  ASSERT_TRUE(Saw("text"));
  server.received.clear();
  socket->Send("one");
  socket->Send("two");
  server.Send(
      "\x82\x06"
      "binary");
  ASSERT_TRUE(Saw("binary"));
  ASSERT_TRUE(Until([&] { return server.received.size() == 18; }, [&] { server.Poll(); }));
  EXPECT_EQ(server.received.substr(0, 2), "\x82\x83");  // binary, masked, 3 bytes
  EXPECT_THAT(events, testing::ElementsAre("open", "text", "binary"));
}

TEST_F(WebSocketTest, TellsHowAConnectionEnded) {
  using namespace std::string_literals;
  struct Case {
    std::string reply;
    bool hangUp;
    std::string end;
  };
  for (auto& [reply, hangUp, end] : {
           Case{kUpgrade + "\x88\x05\x0f\xa1"
                           "bye",
                false, "closed 4001 bye"},
           Case{kUpgrade + "\x88\x00"s, false, "closed 1005 "},
           Case{kUpgrade, true, "closed 1006 "},
           Case{kUpgrade + "\x82\x09half", true, "closed 1006 "},
           Case{kUpgrade + "\x82\x7e\x10\x00"s, false, "closed 1006 "},  // longer than allowed
           Case{"HTTP/1.1 503 Busy\r\nContent-Length: 0\r\n\r\n", false, "closed 1006 "},
       }) {
    SCOPED_TRACE(end + " after " + reply);
    events.clear();
    server.hangUp = hangUp;
    Open(reply);
    ASSERT_TRUE(Saw("closed"));
    EXPECT_THAT(events.back(), StartsWith(end));
    EXPECT_EQ(testing::Value(events, testing::Contains("error")), end == "closed 1006 ");
    EXPECT_EQ(socket->GetState(), WebSocket::State::Closed);
  }
}

TEST_F(WebSocketTest, ClosesAfterWhatWasSentAndWaitsOnlySoLong) {
  Open(kUpgrade);
  ASSERT_TRUE(Saw("open"));
  server.received.clear();
  socket->Send("last");
  socket->Close();
  EXPECT_EQ(socket->GetState(), WebSocket::State::Closing);
  ASSERT_TRUE(Until([&] { return server.received.size() == 18; }, [&] { server.Poll(); }));
  EXPECT_EQ(server.received[10], '\x88');
  Time::Advance(10);
  ASSERT_TRUE(Saw("closed 1006"));
}

TEST_F(WebSocketTest, StaysSilentOnceDestroyed) {
  Open(kUpgrade);
  ASSERT_TRUE(Saw("open"));
  server.Send("\x81\x04late");
  socket.reset();
  Open("");  // never answers
  ASSERT_TRUE(Until([&] { return server.received.find("\x88") != std::string::npos; },
                    [&] { server.Poll(); }));
  socket.reset();
  for (int i = 0; i < 100; ++i) server.Poll(), Net::Poll();
  EXPECT_THAT(events, testing::ElementsAre("open"));
}

TEST(Net, TrustsOnlyKnownCertificatesForTheirHost) {
  EVP_PKEY* key = EVP_RSA_gen(2048);
  X509* certificate = X509_new();
  X509_set_version(certificate, 2);
  X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
  X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
  X509_set_pubkey(certificate, key);
  auto* name = X509_get_subject_name(certificate);
  auto* host = reinterpret_cast<const unsigned char*>("localhost");
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, host, -1, -1, 0);
  X509_set_issuer_name(certificate, name);
  X509_sign(certificate, key, EVP_sha256());

  // Read when the first secure connection of the process is made.
  auto trusted = std::filesystem::temp_directory_path() / fmt::format("trusted-{}", getpid());
  FILE* file = fopen(trusted.c_str(), "w");
  PEM_write_X509(file, certificate);
  fclose(file);
  setenv("SSL_CERT_FILE", trusted.c_str(), 1);

  SSL_CTX* context = SSL_CTX_new(TLS_server_method());
  SSL_CTX_use_certificate(context, certificate);
  SSL_CTX_use_PrivateKey(context, key);
  {
    RawServer server(context);
    server.reply = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok";
    std::vector<HttpReply> replies;
    for (size_t count : {1, 2}) {
      Net::Fetch({.url = server.Address("https", count == 1 ? "localhost" : "127.0.0.1")}, nullptr,
                 [&](const HttpReply& reply) { replies.push_back(reply); });
      ASSERT_TRUE(Until([&] { return replies.size() == count; }, [&] { server.Poll(); }));
    }
    EXPECT_EQ(replies[0].text, "ok") << replies[0].error;
    EXPECT_THAT(replies[1].error, HasSubstr("certificate verify failed"));
  }
  std::filesystem::remove(trusted);
  SSL_CTX_free(context);
  X509_free(certificate);
  EVP_PKEY_free(key);
}

TEST(Net, CountsThisMachineAsReachable) { EXPECT_TRUE(Net::Reachable("ws://127.0.0.1:9000")); }

}  // namespace
