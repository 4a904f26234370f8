#include "sandbox/world/AllianceWar.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Time.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

constexpr int64_t kWarPhaseSeconds[] = {120, 30, 240, 150, 30, 300, 30, 720, 180};
static_assert(std::accumulate(std::begin(kWarPhaseSeconds), std::end(kWarPhaseSeconds),
                              int64_t(0)) == kWarMatchSeconds);

constexpr size_t kLeastWarGuilds = 16;
constexpr const char* kForeignGuildNames[kForeignBands] = {
    "Red Foxes",    "Iron Tide",  "Star Herons",  "Thorn Keep",  "Frost Lilies",
    "Amber Wolves", "Cloud Nine", "Salt Harbour", "Night Bloom", "Copper Owls"};

// The order of the guilds, of which every four are a group.
struct WarSeating {
  int64_t Week = 0;
  std::vector<std::string> Ids;
  FIELDS(Week, Ids)
};

WarBuffSource::Ask& TheWarBuffSource() {
  static WarBuffSource::Ask ask;
  return ask;
}

std::vector<std::function<void(Server&, const WarResult&)>>& WarResultListeners() {
  static std::vector<std::function<void(Server&, const WarResult&)>> listeners;
  return listeners;
}

// A foreign guild is made up like those of this server, of a few strong members and many beginners.
// Each is about as strong as the local rival with the same index, which saves making them all.
WarGuild ForeignWarGuild(Server& server, int band) {
  constexpr int kPlacesBelowLeader[] = {0, 7, 14, 21, 28, 35, 40, 42, 46, 47, 48, 49, 53, 54};
  WarGuild guild;
  guild.serverId = ServerOfForeignBand(band);
  guild.serverName = NameOfServer(guild.serverId);
  guild.id = fmt::format("{}{:03}", guild.serverId, band + 1);
  guild.name = Localized(kForeignGuildNames[band]);
  guild.logo = (band + 3) % GuildLimits::kFlags;
  for (int places : kPlacesBelowLeader) {
    int index = kRivalCount - 2 - band / 2 - places;
    guild.members.push_back(ForeignRivalId(band, index));
    guild.memberPowers.push_back(PowerOf(server.FindPlayer(RivalId(index))));
    guild.power += guild.memberPowers.back();
  }
  return guild;
}

std::vector<WarGuild> GatherWarGuilds(Server& server) {
  std::vector<WarGuild> guilds;
  for (auto& saved : Guilds(server)) {
    WarGuild& guild = guilds.emplace_back();
    guild.id = saved->Id;
    guild.name = saved->Name;
    guild.serverId = Server::kId;
    guild.serverName = Localized(Server::kName);
    guild.logo = saved->Logo;
    guild.power = saved->BattleValue;
    for (auto& member : saved->Members) {
      guild.members.push_back(member->RoleId);
      guild.memberPowers.push_back(member->BattleValue);
    }
  }
  for (int band = 0; band < kForeignBands; ++band)
    if (guilds.size() < kLeastWarGuilds || guilds.size() % kGuildsOfWarGroup != 0)
      guilds.push_back(ForeignWarGuild(server, band));
  return guilds;
}

// The guilds of this server are spread over the groups, each among foreign ones of its standing.
// The strongest has a group to itself while there are few. Both kinds come strongest first, and
// the local ones before the others.
std::vector<std::string> SeatWarGuilds(const std::vector<WarGuild>& guilds) {
  auto isLocal = [](const WarGuild& guild) { return guild.serverId == Server::kId; };
  auto locals = size_t(std::ranges::count_if(guilds, isLocal));
  size_t groups = guilds.size() / kGuildsOfWarGroup, local = 0, foreign = locals;
  std::vector<std::string> ids;
  for (size_t seat = 0; seat < guilds.size(); ++seat) {
    size_t group = seat / kGuildsOfWarGroup;
    bool isLocalsTurn = local < locals && (local * groups + groups - 1) / locals <= group;
    ids.push_back(guilds[isLocalsTurn || foreign == guilds.size() ? local++ : foreign++].id);
  }
  return ids;
}

}  // namespace

int64_t CurrentWarMatch() { return Time::UnixSeconds() / kWarMatchSeconds; }

WarPhase CurrentWarPhase() {
  int64_t passed = Time::UnixSeconds() % kWarMatchSeconds;
  int32_t index = 0;
  while (passed >= kWarPhaseSeconds[index]) passed -= kWarPhaseSeconds[index++];
  return WarPhase(index + 1);
}

Period WarPhaseTimes(int64_t match, WarPhase phase) {
  const int64_t* length = kWarPhaseSeconds + int32_t(phase) - 1;
  int64_t start = std::accumulate(kWarPhaseSeconds, length, match * kWarMatchSeconds);
  return {match, start, start + *length};
}

std::vector<WarGuild> WarGuilds(Server& server) {
  std::vector<WarGuild> guilds = GatherWarGuilds(server);
  WarSeating& seating = server.Shared<WarSeating>("WarSeating");
  auto seatOf = [&](const WarGuild& guild) {
    return size_t(std::ranges::find(seating.Ids, guild.id) - seating.Ids.begin());
  };
  auto isSeated = [&](const WarGuild& guild) { return seatOf(guild) < seating.Ids.size(); };
  if (seating.Week != ThisWeek().number || !std::ranges::all_of(guilds, isSeated))
    seating = {ThisWeek().number, SeatWarGuilds(guilds)};
  std::ranges::sort(guilds, {}, seatOf);
  for (size_t i = 0; i < guilds.size(); ++i) guilds[i].group = int32_t(i) / kGuildsOfWarGroup;
  return guilds;
}

WarGuild FindWarGuild(Server& server, const std::string& id) {
  for (WarGuild& guild : WarGuilds(server))
    if (guild.id == id) return guild;
  return {};
}

WarGuild WarGuildOf(Player& player) {
  return FindWarGuild(player.server, RequireGuild(player)->Id);
}

size_t OppositeWarSeat(size_t seat, int64_t match) {
  return seat ^ size_t(1 + match % (kGuildsOfWarGroup - 1));
}

WarGuild WarOpponent(Server& server, const std::string& guildId, int64_t match) {
  std::vector<WarGuild> guilds = WarGuilds(server);
  auto seat = size_t(std::ranges::find(guilds, guildId, &WarGuild::id) - guilds.begin());
  size_t opposite = OppositeWarSeat(seat, match);
  if (seat >= guilds.size() || opposite >= guilds.size()) return {};
  if (!guilds[seat].IsRegistered() || !guilds[opposite].IsRegistered()) return {};
  return guilds[opposite];
}

WarBuffSource::WarBuffSource(Ask ask) { TheWarBuffSource() = std::move(ask); }

WarBuffs WarBuffSource::Of(Server& server, int64_t match, const std::string& guildId) {
  return TheWarBuffSource() ? TheWarBuffSource()(server, match, guildId) : WarBuffs();
}

WarResultListener::WarResultListener(std::function<void(Server&, const WarResult&)> hear) {
  WarResultListeners().push_back(std::move(hear));
}

void WarResultListener::TellAll(Server& server, const WarResult& result) {
  for (auto& hear : WarResultListeners()) hear(server, result);
}

}  // namespace Sandbox
