#include "sandbox/Accounts.h"

#include <fmt/format.h>

#include "engine/base/Hash.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "net/Packets.h"
#include "records/Account.h"
#include "records/Player.h"
#include "records/Publisher.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

const std::string kRunning = "1";  // state code of a server
const std::string kPublisherPrefix = "publisher:";
constexpr size_t kLongestName = 64;  // the login's field takes no more either
constexpr size_t kMostAccounts = 100;
constexpr int kMostGuesses = 5;
constexpr double kSecondsAfterGuesses = 60;

struct Account {
  int32_t Uid = 0;
  std::string Salt, Hash;
  std::string SessionHash;  // the session id itself would log in without the password
  FIELDS(Uid, Salt, Hash, SessionHash)
  // Not saved:
  std::string accessToken;
  int wrongPasswords = 0;  // since the last right one
  double guessedAt = 0;

  std::string RoleId() const { return RoleIdOn(Server::kId, std::to_string(Uid)); }
};

struct AccountBook {
  Map<std::string, Ptr<Account>> Accounts;  // by name
  FIELDS(Accounts)
};

AccountBook& OpenAccountBook(Server& server) { return server.Shared<AccountBook>("Accounts"); }

std::string MakeSecret() {
  std::array<uint8_t, 16> bytes;
  Hash::FillRandom(bytes);
  return Hash::ToHex(bytes);
}

std::string HashPassword(const std::string& password, const std::string& salt) {
  return Hash::ToHex(Hash::StretchPassword(password, salt, 20'000));
}

std::string HashSession(const std::string& sessionId) {
  return Hash::ToHex(Hash::Sha256(sessionId));
}

Account& MakeAccount(AccountBook& book, const std::string& name, const std::string& password) {
  if (Utf8::Length16(name) > kLongestName) throw Refusal("The account's name is too long");
  if (book.Accounts.size() >= kMostAccounts) throw Refusal("This server takes no more accounts");
  auto salt = MakeSecret();
  int32_t id = int32_t(10001 + book.Accounts.size());
  return *(book.Accounts[name] = New<Account>(id, salt, HashPassword(password, salt)));
}

void CheckPassword(Account& account, const std::string& password) {
  double now = Time::Real();
  if (account.wrongPasswords >= kMostGuesses && now - account.guessedAt < kSecondsAfterGuesses)
    throw Refusal("Too many wrong passwords. Try again in a minute");
  if (HashPassword(password, account.Salt) == account.Hash) {
    account.wrongPasswords = 0;
    return;
  }
  ++account.wrongPasswords;
  account.guessedAt = now;
  throw Refusal("Wrong account or password");
}

// A new name makes a new account.
Account& FindOrMakeAccount(Server& server, const std::string& name, const std::string& password,
                           bool& isNew) {
  AccountBook& book = OpenAccountBook(server);
  isNew = !book.Accounts.contains(name);
  if (isNew) return MakeAccount(book, name, password);
  Account& account = *book.Accounts[name];
  CheckPassword(account, password);
  return account;
}

UserLoginData IssueAccessToken(Server& server, const std::string& name,
                               const std::string& password) {
  bool isNew;
  Account& account = FindOrMakeAccount(server, name, password, isNew);
  account.accessToken = MakeSecret();
  return {.uid = account.Uid,
          .access_token = account.accessToken,
          .server_id = Server::kId,
          .server_name = Server::kName,
          .is_new = isNew,
          .url = "127.0.0.1",
          .port = server.Port(),
          .server_status = kRunning,
          .pay_status = "1"};
}

UserLoginData LogInWithPassword(Server& server, const std::string& name,
                                const std::string& password) {
  if (name.empty()) throw Refusal("Please enter an account");
  if (password.empty()) throw Refusal("Please enter a password");
  if (name.starts_with(kPublisherPrefix)) throw Refusal("Wrong account or password");
  return IssueAccessToken(server, name, password);
}

Service login("user/login", [](Server& server, const Visit& visit) {
  LoginData form;
  Json::Read(visit.body, form);
  return LogInWithPassword(server, form.account, form.password);
});

// No password is asked, because the publisher's service has identified the user.
Service publisherLogin("user/login-torvin", [](Server& server, const Visit& visit) {
  TorvinLoginData form;
  Json::Read(visit.body, form);
  return IssueAccessToken(server, kPublisherPrefix + form.user_id, "");
});

Service serverList("server/list", [](Server& server, const Visit& visit) {
  auto here = New<ServereData>(Server::kName, Server::kId, "127.0.0.1",
                               std::to_string(server.Port()), kRunning, "", "Valley", "1");
  // A closed server is listed too, so that the client's handling of one can be tried.
  auto closed = New<ServereData>("Valley 2", "2", "127.0.0.1", "1", "3", "", "Valley", "1");
  ServerMessageData list{.server_list = {here, closed}};
  for (auto& [name, account] : OpenAccountBook(server).Accounts) {
    bool isCaller =
        (visit.query + "&").find(fmt::format("uid={}&", account->Uid)) != std::string::npos;
    if (!isCaller || !server.FindPlayer(account->RoleId()).data.IsRoleInit) continue;
    list.my_server_list = {here};
    list.last_login_server = here;
  }
  return list;
});

}  // namespace

std::string RoleIdOn(const std::string& serverId, const std::string& number) {
  return fmt::format("{:0<5}{}", serverId, number);
}

Player& OpenAccount(Server& server, const Credentials& credentials) {
  bool isNew;
  Account& account = FindOrMakeAccount(server, credentials.account, credentials.password, isNew);
  return server.FindPlayer(account.RoleId());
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
  Json::Read(text, login);
  Json::Read(text, reconnect);
  if (!login.Account.empty()) LogInWithPassword(server, login.Account, login.Password);
  for (auto& [name, account] : OpenAccountBook(server).Accounts) {
    std::string id = account->RoleId();
    bool hasPassword = !login.Account.empty() && login.Account == name;
    bool hasToken = !login.AccessToken.empty() && login.AccessToken == account->accessToken;
    if (hasPassword || hasToken) {
      Player& player = server.FindPlayer(id);
      player.data.SessionId = MakeSecret();
      account->SessionHash = HashSession(player.data.SessionId);
      return player;
    }
    if (reconnect.RoleId == id && HashSession(reconnect.SessionId) == account->SessionHash) {
      Player& player = server.FindPlayer(id);
      player.data.SessionId = reconnect.SessionId;
      return player;
    }
  }
  throw Refusal("Please log in again", 401);
}

}  // namespace Sandbox
