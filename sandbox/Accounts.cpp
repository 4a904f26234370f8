/*
 * Keeps the accounts of the local server and turns logins into sessions. A service under "user/"
 * finds or makes an account and issues an access token; LogIn then takes the token from a game
 * connection and starts a session, whose id a later reconnect presents. All of them work on one
 * account book, shared through the server. Tokens aren't among its saved fields but session hashes
 * are, so a restart ends the tokens only.
 */
#include "sandbox/Accounts.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Hash.h"
#include "engine/base/Utf8.h"
#include "net/Packets.h"
#include "records/Player.h"
#include "records/services/Account.h"
#include "records/services/Publisher.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"

namespace Sandbox {
namespace {

const std::string kRunning = "1";  // state code of a server
// Keeps names that come from the publisher's login apart from typed ones: ReadForm refuses a typed
// name that starts with it.
const std::string kPublisherPrefix = "publisher:";
constexpr size_t kLongestName = 64;  // the login's field takes no more either
constexpr size_t kMostAccounts = 100;

// It has no password: whoever can reach this server can also read its saves.
struct Account {
  int32_t Uid = 0;
  std::string SessionHash;
  FIELDS(Uid, SessionHash)
  std::string accessToken;  // not saved

  std::string RoleId() const { return RoleIdOn(Server::kId, std::to_string(Uid)); }
};

struct AccountBook {
  Map<std::string, Ptr<Account>> Accounts;  // by name
  FIELDS(Accounts)
};

AccountBook& OpenAccountBook(Server& server) { return server.Shared<AccountBook>("Accounts"); }

// 16 random bytes, written as 32 hex digits. Serves for access tokens and session ids alike.
std::string MakeSecret() {
  std::array<uint8_t, 16> bytes;
  Hash::FillRandom(bytes);
  return Hash::ToHex(bytes);
}

std::string HashSession(const std::string& sessionId) {
  return Hash::ToHex(Hash::Sha256(sessionId));
}

// A known name is returned before the limits are checked, so a full book still lets its accounts
// in. Uids count up from the book's size, 10001 for the first and 10002 for the second, and stay
// unique only as long as no account is removed.
Account& FindOrMakeAccount(Server& server, const std::string& name) {
  AccountBook& book = OpenAccountBook(server);
  if (book.Accounts.contains(name)) return *book.Accounts[name];
  if (Utf8::Length16(name) > kLongestName) throw Refusal("The account's name is too long");
  if (book.Accounts.size() >= kMostAccounts) throw Refusal("This server takes no more accounts");
  return *(book.Accounts[name] = New<Account>(int32_t(10001 + book.Accounts.size())));
}

UserLoginData IssueAccessToken(Server& server, const std::string& name) {
  // Has to be asked before FindOrMakeAccount, which adds the name.
  bool isNew = !OpenAccountBook(server).Accounts.contains(name);
  Account& account = FindOrMakeAccount(server, name);
  // Replaces the token of an earlier login, which is no longer accepted.
  account.accessToken = MakeSecret();
  return {.uid = account.Uid,
          .access_token = account.accessToken,
          .server_id = Server::kId,
          .server_name = Localized(Server::kName),
          .is_new = isNew,
          .url = "127.0.0.1",
          .port = server.Port(),
          .server_status = kRunning,
          .pay_status = "1"};
}

LoginData ReadForm(const Visit& visit) {
  LoginData form;
  Json::Read(visit.body, form);
  if (form.account.empty()) throw Refusal("Please enter an account");
  if (form.account.starts_with(kPublisherPrefix)) throw Refusal("This name is reserved");
  return form;
}

// A wrong letter in the name would begin a new account unnoticed, so the client asks the player
// before it creates one. The first is made at once, and so is any with a password: it comes from a
// client in another program, which takes this for a server like any other and doesn't ask.
Service login("user/login", [](Server& server, const Visit& visit) {
  LoginData form = ReadForm(visit);
  auto& accounts = OpenAccountBook(server).Accounts;
  if (form.password.empty() && !accounts.empty() && !accounts.contains(form.account))
    throw Refusal("There is no account of this name", kUnknownAccount);
  return IssueAccessToken(server, form.account);
});

Service creation("user/create", [](Server& server, const Visit& visit) {
  return IssueAccessToken(server, ReadForm(visit).account);
});

// Of the accounts besides those in the form, one a line.
Service lastAccount("user/last", [](Server& server, const Visit& visit) {
  std::string lines = ReadForm(visit).account;
  auto besides = Utf8::Split(lines, '\n');
  std::string last;
  // Below any real day, so that an account with day 0 can still be chosen.
  int64_t lastDay = -1;
  for (auto& [name, account] : OpenAccountBook(server).Accounts) {
    int64_t day = NewDay::LastRun(server.FindPlayer(account->RoleId()));
    bool isOther = std::ranges::count(besides, name) == 0;
    // Of several accounts with the same latest day, the first in the map's order wins. With none
    // left, the answer is empty.
    if (isOther && day > lastDay) std::tie(last, lastDay) = std::tie(name, day);
  }
  return last;
});

Service publisherLogin("user/login-torvin", [](Server& server, const Visit& visit) {
  TorvinLoginData form;
  Json::Read(visit.body, form);
  return IssueAccessToken(server, kPublisherPrefix + form.user_id);
});

Service serverList("server/list", [](Server& server, const Visit& visit) {
  std::string district = Localized("Vale");
  auto here = New<ServereData>(Localized(Server::kName), Server::kId, "127.0.0.1",
                               std::to_string(server.Port()), kRunning, "", district, "1");
  // A closed server is listed too, so that the client's handling of one can be tried.
  auto closed =
      New<ServereData>(Localized("Vale 2"), "2", "127.0.0.1", "1", "3", "", district, "1");
  ServerMessageData list{.server_list = {here, closed}};
  for (auto& [name, account] : OpenAccountBook(server).Accounts) {
    // The "&" ends the last parameter too, so that uid=10001 isn't found in uid=100010.
    bool isCaller =
        (visit.query + "&").find(fmt::format("uid={}&", account->Uid)) != std::string::npos;
    // The server counts as the caller's own only once a character has been made there.
    if (!isCaller || !server.FindPlayer(account->RoleId()).data.IsRoleInit) continue;
    list.my_server_list = {here};
    list.last_login_server = here;
  }
  return list;
});

}  // namespace

std::string RoleIdOn(const std::string& serverId, const std::string& number) {
  // Zeros fill the server's id on the right: "2" and "10001" give "2000010001".
  return fmt::format("{:0<5}{}", serverId, number);
}

Player& OpenAccount(Server& server, const std::string& name) {
  // A new name can be refused here, when it is too long or the book is full.
  return server.FindPlayer(FindOrMakeAccount(server, name).RoleId());
}

std::vector<Player*> PlayersWithCharacters(Server& server) {
  std::vector<Player*> players;
  for (auto& [name, account] : OpenAccountBook(server).Accounts) {
    Player& player = server.FindPlayer(account->RoleId());
    if (player.data.IsRoleInit) players.push_back(&player);
  }
  return players;
}

Player& LogIn(Server& server, const std::string& text) {
  LoginPacket login;
  ReconnectPacket reconnect;
  // The packet may be of either kind, so it is read as both, and the checks below go by the fields
  // that were filled.
  Json::Read(text, login);
  Json::Read(text, reconnect);
  // Makes the account of a new name first, so that the loop finds it.
  if (!login.Account.empty()) FindOrMakeAccount(server, login.Account);
  for (auto& [name, account] : OpenAccountBook(server).Accounts) {
    std::string id = account->RoleId();
    bool hasName = !login.Account.empty() && login.Account == name;
    // An account without a token since the start has an empty one, which an empty field must not
    // match.
    bool hasToken = !login.AccessToken.empty() && login.AccessToken == account->accessToken;
    if (hasName || hasToken) {
      Player& player = server.FindPlayer(id);
      // A login starts a new session. Its hash replaces the old one, so the former session id
      // can't reconnect any more.
      player.data.SessionId = MakeSecret();
      account->SessionHash = HashSession(player.data.SessionId);
      return player;
    }
    // A reconnect keeps its session id. An account that never logged in has an empty hash, which
    // no SHA-256 in hex equals.
    if (reconnect.RoleId == id && HashSession(reconnect.SessionId) == account->SessionHash) {
      Player& player = server.FindPlayer(id);
      player.data.SessionId = reconnect.SessionId;
      return player;
    }
  }
  throw Refusal("Please log in again", 401);
}

}  // namespace Sandbox
