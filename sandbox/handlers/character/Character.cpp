/*
 * Sets up a player's character and keeps his day count current. The arrival step fills in what is
 * still unset, and InitPlayer stores the name and role, then runs all arrival steps again for the
 * new character. The role also adds its trait to the hero's attributes whenever power is put
 * together.
 */
#include "engine/base/Utf8.h"
#include "foundation/config/Enums.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Words.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/DragonSoul.h"
#include "records/growth/Talent.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Hero.h"

namespace Sandbox {
namespace {

constexpr int32_t kFirstAvatar = 301, kFirstFrame = 601, kFirstBubble = 1501;

// Fills only fields that are still zero, so it can run repeatedly without undoing the player's
// choices. A level above zero marks a character whose starting values are already set.
Arrival character([](Player& player) {
  auto& data = player.data;
  if (!data.Avatar) data.Avatar = kFirstAvatar;
  if (!data.AvatarFrame) data.AvatarFrame = kFirstFrame;
  if (!data.Bubble) data.Bubble = kFirstBubble;
  GameData& game = *data.GameData;
  if (game.Level > 0) return;
  game.Level = game.Stage = game.BuildingDeviceLevel = 1;
  game.BattleSpeed = 1;
  data.Outward = game.Stage;
});

// What the player has read about his role when he chose it.
PowerShare traitPower([](Player& player, AttributeInfo& hero) {
  using enum BonusTypeEnum;
  auto& role = Lookup<CreateRoleConfig>(player.data.RoleType);
  if (!role) return;
  // The role's first parameter is the flat bonus and the second the rate. Role 10001 gets Hp and
  // Counter, 10002 gets Speed and Combo, and other roles get nothing here.
  auto add = [&](BonusTypeEnum flat, BonusTypeEnum rate) {
    AddBonus(hero, flat, role->TalentParameters[0]);
    AddBonus(hero, rate, role->TalentParameters[1]);
  };
  if (role->Id == 10001) add(Hp, Counter);
  if (role->Id == 10002) add(Speed, Combo);
});

void UpdateOpenDay(Player& player) {
  player.data.ServerOpenDay = ServerOpenDay(player.server);
  player.Push("UpdateServerInit", ServerPushData{player.data.ServerOpenDay});
}
NewDay countDay(UpdateOpenDay);
// A connection without a character is skipped. Its count is sent when InitPlayer runs the arrival
// steps.
Arrival countDayAtLogin([](Player& player) {
  if (player.data.IsRoleInit) UpdateOpenDay(player);
});
Veteran countVeteransDays(UpdateOpenDay);

Command initPlayer("InitPlayer", [](Player& player, std::string name, int32_t roleType) {
  if (player.data.IsRoleInit) throw Refusal("This character exists");
  if (Utf8::Length16(name) > Utils::kLongestName) throw Refusal("The name is too long");
  player.data.Name = name;
  player.data.RoleType = roleType;
  // Must be set before RunAll, because steps such as countDayAtLogin pass over a player without a
  // role. PushAll comes last, so that the client gets the data those steps have filled in.
  player.data.IsRoleInit = true;
  Arrival::RunAll(player);
  player.PushAll();
  return player.id;
});

Command heartCheck("HeartCheck", [](Player&) {});

}  // namespace
}  // namespace Sandbox
