/*
 * Builds the profile that one player sees of another, and takes reports about players. ProfileOf
 * starts from the face and equipment, then lets one Describe function after another add its part,
 * each only when the player has the record for it. Both profile commands look the character up by
 * role id through the asking player's server and return a profile made afresh for that request.
 */
#include "engine/base/Log.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonSoul.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/RuneRules.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "sandbox/Handler.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

void DescribeGuild(RoleDetailInfoData& profile, const UnionData& guild) {
  profile.UnionName = guild.Name;
  profile.UnionLevel = guild.Level;
  profile.UnionLogo = guild.Logo;
  profile.UnionCurCount = int32_t(guild.Members.size());
  profile.UnionMaxCount = guild.MaxMemberCount;
}

// The partner is found through the deployed dragon, so a player with none deployed shows neither.
void DescribeDragons(RoleDetailInfoData& profile, const DragonGenieData& bag) {
  profile.MainDragon = bag.Deployed();
  if (profile.MainDragon) profile.CoopDragon = bag.Find(profile.MainDragon->CooperateId);
}

// An id without a talent is skipped, so the list can be shorter than the battle line-up and its
// positions don't name slots.
void DescribeTalents(RoleDetailInfoData& profile, const Talent& talents) {
  for (int32_t id : talents.InBattleTalents)
    if (auto talent = talents.AllTalents.Get(id)) profile.Talents.push_back(talent);
}

void DescribeCircle(RoleDetailInfoData& profile, const MagicCircle& circle) {
  profile.BattleCircleId = circle.BattleCircleId;
  profile.CircleLevel = circle.CircleLevel;
  profile.CircleStar = circle.CircleStar;
  profile.CircleSpecifyAnt = circle.SpecifyAnt;
  profile.CircleAnt = circle.BaseAnt;
  // Without a current attribute the profile's field stays unset, rather than showing four zeros.
  if (auto& base = circle.CurrentAttribute)
    profile.CircleAttribute =
        New<CircleAttribute>(base->BaseHp, base->BaseAttack, base->BaseDefense, base->BaseSpeed);
}

// A profile lists the attributes that the soul has by their names, "attack" in lower case.
void DescribeSoul(RoleDetailInfoData& profile, const DragonSoulData& soul) {
  if (soul.Parts.empty()) return;
  auto shown = profile.DragonSoul = New<RoleDetailDragonSoulData>();
  // ProfileOf must call FillFace before this, as no other step there could have filled the
  // profile's role id.
  shown->RoleId = profile.RoleId;
  shown->Level = soul.Level;
  shown->TotalExp = soul.TotalExp;
  shown->Arousal = soul.Arousal;
  shown->DragonSoulSkillData = soul.DragonSoulSkillData;
  shown->Parts = soul.Parts;
  Map<std::string, float> sums;
  // Going through JSON turns the record's fields into pairs of name and number, so the loop below
  // can filter them without naming each one.
  Json::Read(Json::Write(soul.AttributeInfo), sums);
  for (auto& [name, sum] : sums)
    if (sum > 0) shown->AttributeInfo[name == "Attack" ? "attack" : name] = sum;
}

void DescribeRunes(RoleDetailInfoData& profile, const Symbol::SymbolData& runes) {
  // The slot is the rune's type, which is how SetupSymbol files it. Slots start at 1 and serve as
  // text keys in the profile; an empty one gets no entry.
  for (int32_t slot = 1; slot <= Symbol::kTypeCount; ++slot) {
    auto rune = runes.GetSymbolDetail(runes.InBattleSymbolIds.Get(slot));
    if (!rune) continue;
    auto shown = profile.Symbols[std::to_string(slot)] = New<RoleDetailRuneStonesData>();
    // The trip through JSON copies the fields that both types call by the same name. The rune's
    // ConfigId is called SymbolId in the profile, so it is set by hand afterwards.
    Json::Read(Json::Write(rune), *shown);
    shown->SymbolId = rune->ConfigId;
    for (auto& id : rune->InscriptIds) {
      auto inscription = runes.GetInscriptById(id);
      // A socket whose id finds no inscription adds 0 instead of being skipped, so that the kinds
      // stay in line with the sockets: kind 5, nothing, kind 8 gives 5, 0, 8.
      shown->Inscripts.push_back(inscription ? inscription->ConfigId : 0);
    }
  }
}

// GameData is read without a test, so the player must have a character; the later records may each
// be absent.
RoleDetailInfoData ProfileOf(Player& player) {
  auto& data = player.data;
  RoleDetailInfoData profile;
  FillFace(profile, player);
  profile.Area = data.Area;
  profile.Equipments = data.GameData->Equipments;
  profile.AttributeInfo = New<AttributeInfo>(AttributesOf(player));
  if (auto guild = GuildOf(player)) DescribeGuild(profile, *guild);
  // This comes second on purpose of order: when both lookups find a guild, the one from the guild
  // war overwrites every guild field.
  if (auto guild = GuildWar::ForeignGuildOf(player)) DescribeGuild(profile, *guild);
  if (data.DragonData) DescribeDragons(profile, *data.DragonData);
  if (data.Talent) DescribeTalents(profile, *data.Talent);
  if (data.MagicCircle) DescribeCircle(profile, *data.MagicCircle);
  if (data.DragonSoulData) DescribeSoul(profile, *data.DragonSoulData);
  if (data.SymbolData) DescribeRunes(profile, *data.SymbolData);
  return profile;
}

Command getPlayerInfo("GetPlayerInfo", [](Player& asking, std::string roleId) {
  return ProfileOf(FindCharacter(asking.server, roleId));
});

// The role id alone tells the server.
Command getCrossPlayerInfo("GetCrossPlayerInFo",
                           [](Player& asking, std::string roleId, std::string /*serverId*/) {
                             return ProfileOf(FindCharacter(asking.server, roleId));
                           });

Command report("ReportPlayer", [](Player& asking, std::string roleId) {
  if (roleId == asking.id) throw Refusal("You can't report yourself");
  // The lookup also checks the reported id before anything is logged. The log line is the only
  // thing that a report writes here.
  Log::Info("sandbox: player {} reports {}", asking.id, FindCharacter(asking.server, roleId).id);
});

}  // namespace
}  // namespace Sandbox
