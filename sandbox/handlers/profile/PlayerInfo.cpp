#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonSoul.h"
#include "records/growth/MonsterCards.h"
#include "records/growth/Talent.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

RoleDetailInfoData ProfileOf(Player& asking, std::string roleId) {
  Player& player = FindCharacter(asking.server, roleId);
  RoleDetailInfoData profile;
  FillFace(profile, player);
  profile.AttributeInfo = New<AttributeInfo>(AttributesOf(player));
  return profile;
}
Command getPlayerInfo("GetPlayerInfo", &ProfileOf);

// This server is the only one, so every player lives here.
Command getCrossPlayerInfo("GetCrossPlayerInFo",
                           [](Player& asking, std::string roleId, std::string /*serverId*/) {
                             return ProfileOf(asking, roleId);
                           });

}  // namespace
}  // namespace Sandbox
