#include "sandbox/Accounts.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include "net/Packets.h"
#include "records/Account.h"
#include "records/Player.h"
#include "records/Publisher.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

const std::string kRunning = "1";  // state code of a server

struct Account {
  int32_t Uid = 0;
  std::string Salt, Hash;
  FIELDS(Uid, Salt, Hash)
  std::string accessToken;  // ends with the server
};

struct AccountBook {
  Map<std::string, Ptr<Account>> Accounts;  // by name
  FIELDS(Accounts)
};

AccountBook& Book(Server& server) { return server.Shared<AccountBook>("Accounts"); }

std::string Hex(const unsigned char* bytes, size_t size) {
  std::string text;
  for (size_t i = 0; i < size; ++i) text += fmt::format("{:02x}", bytes[i]);
  return text;
}

std::string Secret() {
  unsigned char bytes[16];
  RAND_bytes(bytes, sizeof bytes);
  return Hex(bytes, sizeof bytes);
}

std::string Hash(const std::string& password, const std::string& salt) {
  unsigned char hash[32];
  PKCS5_PBKDF2_HMAC(password.data(), int(password.size()),
                    reinterpret_cast<const unsigned char*>(salt.data()), int(salt.size()), 20'000,
                    EVP_sha256(), sizeof hash, hash);
  return Hex(hash, sizeof hash);
}

// A new name makes a new account.
Account& Open(Server& server, const std::string& name, const std::string& password, bool& isNew) {
  auto& accounts = Book(server).Accounts;
  isNew = !accounts.contains(name);
  if (isNew) {
    auto salt = Secret();
    accounts[name] = New<Account>(int32_t(10001 + accounts.size()), salt, Hash(password, salt));
  }
  Account& account = *accounts[name];
  if (Hash(password, account.Salt) != account.Hash) throw Refusal("Wrong account or password");
  return account;
}

UserLoginData Admit(Server& server, const std::string& name, const std::string& password) {
  if (name.empty()) throw Refusal("Please enter an account");
  bool isNew;
  Account& account = Open(server, name, password, isNew);
  account.accessToken = Secret();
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

Service login("user/login", [](Server& server, const Visit& visit) {
  LoginData form;
  Json::Read(visit.body, form);
  return Admit(server, form.account, form.password);
});

// The publisher has checked its own users.
Service publisherLogin("user/login-torvin", [](Server& server, const Visit& visit) {
  TorvinLoginData form;
  Json::Read(visit.body, form);
  return Admit(server, "publisher:" + form.user_id, "");
});

Service serverList("server/list", [](Server& server, const Visit& visit) {
  auto here = New<ServereData>(Server::kName, Server::kId, "127.0.0.1",
                               std::to_string(server.Port()), kRunning, "", "Valley", "1");
  // A second one, to see what a closed server is like.
  auto closed = New<ServereData>("Valley 2", "2", "127.0.0.1", "1", "3", "", "Valley", "1");
  ServerMessageData list{.server_list = {here, closed}};
  for (auto& [name, account] : Book(server).Accounts) {
    bool asks = (visit.query + "&").find(fmt::format("uid={}&", account->Uid)) != std::string::npos;
    if (!asks || !server.FindPlayer(std::to_string(account->Uid)).data.IsRoleInit) continue;
    list.my_server_list = {here};
    list.last_login_server = here;
  }
  return list;
});

Service announcements("announcement/list", [](Server&, const Visit&) {
  return List<Ptr<AnnouncementData>>{
      New<AnnouncementData>("1", "1", "Welcome", "The valley is open. Have fun!", "", "", "1")};
});

}  // namespace

Player& OpenAccount(Server& server, const Credentials& credentials) {
  bool isNew;
  Account& account = Open(server, credentials.account, credentials.password, isNew);
  return server.FindPlayer(std::to_string(account.Uid));
}

std::vector<Player*> PlayersWithCharacters(Server& server) {
  std::vector<Player*> players;
  for (auto& [name, account] : Book(server).Accounts) {
    Player& player = server.FindPlayer(std::to_string(account->Uid));
    if (player.data.IsRoleInit) players.push_back(&player);
  }
  return players;
}

Player& LogIn(Server& server, const std::string& text) {
  LoginPacket login;
  ReconnectPacket back;
  Json::Read(text, login);
  Json::Read(text, back);
  if (!login.Account.empty()) Admit(server, login.Account, login.Password);
  for (auto& [name, account] : Book(server).Accounts) {
    std::string id = std::to_string(account->Uid);
    bool admitted = !login.Account.empty() && login.Account == name;
    bool invited = !login.AccessToken.empty() && login.AccessToken == account->accessToken;
    if (admitted || invited) {
      Player& player = server.FindPlayer(id);
      player.data.SessionId = Secret();
      return player;
    }
    if (back.RoleId == id && !back.SessionId.empty()) {
      Player& player = server.FindPlayer(id);
      if (player.data.SessionId == back.SessionId) return player;
    }
  }
  throw Refusal("Please log in again", 401);
}

}  // namespace Sandbox
