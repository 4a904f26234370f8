#include "sandbox/Player.h"

#include "engine/base/Time.h"
#include "net/Packets.h"
#include "records/Common.h"
#include "records/Player.h"
#include "sandbox/Reply.h"

namespace Sandbox {

Player::Player(Server& server, std::string id)
    : server(server), id(id), data(server.Shared<GamePlayerData>("Player " + id)) {
  if (!data.RoleId.empty()) return;
  data.RoleId = id;
  data.ServerId = Server::kId;
  data.ServerName = Server::kName;
  data.CreateTime = Time::UnixSeconds();
  data.GameData = New<GameData>();
}

void Player::PushText(const std::string& event, const std::string& payload) {
  if (!line) return;
  BasePacket push;
  push.Event = event;
  line->Send(Reply(push, event, [&] { return payload; }));
}

void Player::PushAll() { Push("GameInit", data); }

int64_t Player::Count(int32_t prop) const { return data.GameData->Asserts.Get(prop); }

void Player::Add(int32_t prop, int64_t count) {
  int64_t owned = Count(prop) + count;
  if (owned < 0) throw Refusal("Not enough items");
  data.GameData->Asserts[prop] = owned;
  Push("AssertsUpdate", List<AssertUpdate>{{prop, owned}});
}

}  // namespace Sandbox
