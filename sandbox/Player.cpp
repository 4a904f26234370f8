#include "sandbox/Player.h"

#include "data/records/Activities.h"
#include "data/records/Arena.h"
#include "data/records/Common.h"
#include "data/records/Dragon.h"
#include "data/records/DragonSoul.h"
#include "data/records/DragonValley.h"
#include "data/records/Equipment.h"
#include "data/records/GiftedTalents.h"
#include "data/records/Goddess.h"
#include "data/records/Guild.h"
#include "data/records/MagicCircle.h"
#include "data/records/Mail.h"
#include "data/records/MonsterCards.h"
#include "data/records/PeakArena.h"
#include "data/records/Player.h"
#include "data/records/Runes.h"
#include "data/records/Shop.h"
#include "data/records/Talent.h"
#include "data/records/TalentTheater.h"
#include "engine/base/Time.h"
#include "net/Packets.h"
#include "sandbox/Reply.h"

namespace Sandbox {

Player::Player(Server& server, std::string id)
    : server(server), id(id), data(server.Shared<GamePlayerData>("Player " + id)) {
  if (!data.RoleId.empty()) return;
  data.RoleId = id;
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
  int64_t& owned = data.GameData->Asserts[prop];
  if (owned + count < 0) throw Refusal("Not enough items");
  owned += count;
  Push("AssertsUpdate", List<AssertUpdate>{{prop, owned}});
}

}  // namespace Sandbox
