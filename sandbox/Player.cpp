/*
 * Joins a player's record to the connection and the items. Single events go straight to the line,
 * while the whole state passes through the refresh hooks first.
 */
#include "sandbox/Player.h"

#include "engine/base/Time.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Reply.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {

// data is a reference kept as long as the player lives, so a saved record comes from Held. A
// rival's record is forgotten when the server ends.
Player::Player(Server& server, std::string id)
    : server(server),
      id(id),
      data(IsRivalId(id) ? server.Unsaved<GamePlayerData>("Player " + id)
                         : server.Held<GamePlayerData>("Player " + id)) {
  // An empty RoleId marks a record that was just made.
  if (data.RoleId.empty()) ResetData();
}

void Player::ResetData() {
  data = {};
  data.RoleId = id;
  data.ServerId = Server::kId;
  data.ServerName = Localized(Server::kName);
  data.CreateTime = Time::UnixSeconds();
  data.GameData = New<GameData>();
}

void Player::PushText(const std::string& event, const std::string& payload) {
  if (line) server.SendPush(*line, event, payload);
}

std::string Player::WholeState() {
  StateRefresh::RunAll(*this);
  return Json::Write(data);
}

void Player::PushAll() {
  // Checked here too, so that no refresh hooks run for an offline player.
  if (line) PushText("GameInit", WholeState());
}

int64_t Player::Count(int32_t prop) const { return data.GameData->Asserts.Get(prop); }

// Pay gets the count without its sign: -3 pays 3.
void Player::Add(int32_t prop, int64_t count) {
  if (count < 0)
    Pay(*this, {{prop, -count}});
  else
    Grant(*this, {{prop, count}});
}

}  // namespace Sandbox
