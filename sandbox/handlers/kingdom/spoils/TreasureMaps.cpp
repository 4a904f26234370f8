// A fragment becomes a map for every member of the guild. Using a map pays dragon scales by the
// guild's treasure level, and raises that level. Maps and level last for a day.
#include "records/guild/TreasureMaps.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/SeededChance.h"

namespace Sandbox::GuildWar {
namespace {

using TreasureMaps::kSizes;

constexpr int32_t kRivalMapTurns = 3;

struct GuildTreasure {
  int64_t Day = 0, PlayedUntil = 0;
  TreasureMapDataCollection Maps;
  FIELDS(Day, PlayedUntil, Maps)
};

void CountMap(Map<std::string, Ptr<TreasureSenderReceiverData>>& counts, const std::string& roleId,
              const TreasureMaps::Size& size) {
  auto& own = counts[roleId];
  if (!own) own = New<TreasureSenderReceiverData>();
  ++((*own).*size.count);
}

void ReleaseMap(TreasureMapDataCollection& maps, const UnionData& guild, const std::string& sender,
                const TreasureMaps::Size& size) {
  CountMap(maps.senderMap, sender, size);
  for (auto& member : guild.Members)
    maps.notiList[member->RoleId].push_back(New<TreasureNotification>(size.fragment, sender));
}

// Returns the dragon scales that the maps bring. Those that have been used bring none.
int64_t UseMaps(TreasureMapDataCollection& maps, const std::string& roleId,
                const List<Ptr<TreasureNotification>>& chosen) {
  auto levels = TreasureMaps::ReadLevels();
  int64_t scales = 0;
  for (auto& map : chosen) {
    if (map->isReceive) continue;
    scales += levels[size_t(maps.levelMap - 1)]->Ammount;
    CountMap(maps.receiverMap, roleId, *TreasureMaps::SizeOf(map->type));
    TreasureMaps::Use(maps, *map, levels);
  }
  return scales;
}

// At each turn a rival may release a map, and uses all that have come.
void PlayRivalTurn(TreasureMapDataCollection& maps, const UnionData& guild, const RivalTurn& turn) {
  const std::string& roleId = turn.member->RoleId;
  SeededChance chance("map " + roleId + std::to_string(turn.time));
  uint32_t roll = Random::Next() % 100;
  if (roll < 70) ReleaseMap(maps, guild, roleId, kSizes[roll < 40 ? 0 : roll < 60 ? 1 : 2]);
  UseMaps(maps, roleId, maps.notiList.Get(roleId));
}

void PlayMaps(Server& server, GuildTreasure& treasure, const UnionData& guild, int64_t until) {
  int64_t from = std::exchange(treasure.PlayedUntil, until);
  for (auto& turn : RivalTurns(server, guild, "map", kRivalMapTurns, from, until))
    PlayRivalTurn(treasure.Maps, guild, turn);
}

// The maps that members didn't use are used for them.
void EndTreasureDay(Server& server, GuildTreasure& treasure, const UnionData& guild) {
  PlayMaps(server, treasure, guild, TimeOnDay(treasure.Day + 1, 0, 0));
  for (auto& [roleId, own] : treasure.Maps.notiList) {
    if (IsRivalId(roleId) || !guild.FindMember(roleId)) continue;
    int64_t scales = UseMaps(treasure.Maps, roleId, own);
    if (scales > 0) MailPayout(server.FindPlayer(roleId), kLetterTitle, {{{kDragonScale, scales}}});
  }
  treasure.Maps.notiList.clear();
}

TreasureMapDataCollection& MapsOfGuild(Player& player, const UnionData& guild) {
  auto& treasure = player.server.Shared<GuildTreasure>("GuildTreasure " + guild.Id);
  if (Period today = Today(); treasure.Day != today.number) {
    if (treasure.Day != 0) EndTreasureDay(player.server, treasure, guild);
    GuildTreasure fresh{.PlayedUntil = today.start};
    fresh.Maps.levelMap = 1;
    fresh.Maps.maxExp = TreasureMaps::ReadLevels()[0]->ExpRequired;
    BeginPeriod(player.server, "GuildTreasure " + guild.Id, &GuildTreasure::Day, today, fresh);
  }
  PlayMaps(player.server, treasure, guild, Time::UnixSeconds());
  return treasure.Maps;
}

TreasureMapDataCollection& MapsOfGuild(Player& player) {
  return MapsOfGuild(player, *RequireGuild(player));
}

LeavingPayout payMaps(kLetterTitle, [](Player& player, UnionData& guild) {
  auto& maps = MapsOfGuild(player, guild);
  int64_t scales = UseMaps(maps, player.id, maps.notiList.Get(player.id));
  return scales > 0 ? Items{{kDragonScale, scales}} : Items();
});

GuildReminder remindOfMaps(EBadgeIDEnum::DragonKingdom_Spoils_Maps, [](Player& player,
                                                                       UnionData& guild) {
  auto own = MapsOfGuild(player, guild).notiList.Get(player.id);
  return FirstWith(&TreasureNotification::isReceive, false, own) != nullptr;
});

const TreasureMaps::Size& RequireSize(const std::string& fragmentId) {
  int32_t id = 0;
  auto* size = Utf8::ParseNumber(fragmentId, id) ? TreasureMaps::SizeOf(id) : nullptr;
  if (!size) throw Refusal("This is no map fragment");
  return *size;
}

void PayForMaps(Player& player, const List<Ptr<TreasureNotification>>& chosen) {
  int64_t scales = UseMaps(MapsOfGuild(player), player.id, chosen);
  if (scales == 0) throw Refusal("There is no map to use");
  GrantAndShow(player, {{kDragonScale, scales}});
}

Command getTreasureMap("DKGetTreasureMap", [](Player& player) { return MapsOfGuild(player); });

Command sendTreasureMap("DKSendTreasureMap", [](Player& player, std::string fragmentId) {
  auto& size = RequireSize(fragmentId);
  auto& maps = MapsOfGuild(player);
  Pay(player, {{size.fragment, 1}});
  ReleaseMap(maps, *RequireGuild(player), player.id, size);
  return maps;
});

Command useTreasureMap("DKUseTreasureMap", [](Player& player, int32_t index) {
  auto own = MapsOfGuild(player).notiList.Get(player.id);
  if (index < 0 || size_t(index) >= own.size()) throw Refusal("There is no such map");
  PayForMaps(player, {own[size_t(index)]});
});

// Uses the oldest unused map of a size.
Command receiveTreasureMap("DKReceiveTreasureMap", [](Player& player, std::string fragmentId) {
  int32_t fragment = RequireSize(fragmentId).fragment;
  for (auto& map : MapsOfGuild(player).notiList.Get(player.id))
    if (map->type == fragment && !map->isReceive) return PayForMaps(player, {map});
  throw Refusal("There is no map to use");
});

Command useAllTreasureMaps("DKUseAllTreasureMap", [](Player& player) {
  PayForMaps(player, MapsOfGuild(player).notiList.Get(player.id));
});

Veteran veteransFragments([](Player& player) {
  auto& counts = player.data.GameData->Asserts;
  counts[kDragonScale] = 1200;
  counts[kSmallFragment] = 3;
  counts[kMediumFragment] = 2;
  counts[kBigFragment] = 1;
});

}  // namespace
}  // namespace Sandbox::GuildWar
