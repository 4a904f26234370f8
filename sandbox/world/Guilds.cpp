#include "sandbox/world/Guilds.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

constexpr int32_t kFirstGuildId = 1001, kGuildFlags = 4, kGuildSeats = 20;

constexpr struct {
  const char *name, *slogan;
  int32_t level, minLevel;
  bool admitsAtOnce;
} kSeededGuilds[] = {{"Dawn Wardens", "First up, last to leave.", 5, 40, false},
                     {"Ember Court", "Keep the forge hot.", 4, 30, false},
                     {"Moonlit Oak", "Deep roots, long nights.", 4, 20, true},
                     {"Sky Lanterns", "We rise together.", 3, 20, false},
                     {"Drumstick Club", "Eat well, hit hard.", 2, 1, true},
                     {"Meadow Friends", "Everyone is welcome.", 1, 1, true}};
constexpr int kSeededGuildCount = int(std::size(kSeededGuilds));

struct GuildBook {
  List<Ptr<UnionData>> All = kEmpty;
  int32_t Founded = 0;
  FIELDS(All, Founded)
};

Ptr<UnionData> AddGuild(GuildBook& book, const std::string& name, int32_t logo) {
  auto guild = New<UnionData>();
  guild->Id = std::to_string(kFirstGuildId + book.Founded++);
  guild->Name = name;
  guild->Logo = logo;
  guild->Level = 1;
  guild->MaxMemberCount = kGuildSeats;
  book.All.push_back(guild);
  return guild;
}

void AddMember(UnionData& guild, const std::string& id, GuildJob job) {
  auto member = New<UnionMembersData>();
  member->RoleId = id;
  member->Job = job;
  member->JoinTime = Time::UnixSeconds();
  guild.Members.push_back(member);
}

// The rivals are dealt out from the strongest down, and every seventh stays without a guild.
void SeedGuilds(GuildBook& book) {
  for (auto& seed : kSeededGuilds) {
    auto guild = AddGuild(book, seed.name, book.Founded % kGuildFlags);
    guild->Slogan = guild->Announcement = seed.slogan;
    guild->Level = seed.level;
    guild->MinLevel = seed.minLevel;
    guild->IsAutoJoin = seed.admitsAtOnce;
  }
  for (int dealt = 0; dealt < kRivalCount; ++dealt) {
    int seat = dealt % (kSeededGuildCount + 1);
    if (seat == kSeededGuildCount) continue;
    UnionData& guild = *book.All[seat];
    auto job = GuildJob(std::max<int>(kMember, kLeader - int(guild.Members.size())));
    AddMember(guild, RivalId(kRivalCount - 1 - dealt), job);
  }
}

GuildBook& OpenGuildBook(Server& server) {
  GuildBook& book = server.Shared<GuildBook>("Guilds");
  if (book.Founded == 0) SeedGuilds(book);
  return book;
}

Ptr<UnionData> FindGuildWith(Player& player) {
  for (auto& guild : OpenGuildBook(player.server).All)
    if (FirstWith(&UnionMembersData::RoleId, player.id, guild->Members)) return guild;
  return nullptr;
}

RivalShare rivalsGuild([](Player& rival) {
  if (auto guild = FindGuildWith(rival)) rival.data.UnionId = guild->Id;
});

Veteran veteransGuild([](Player& player) {
  auto open = FirstWith(&UnionData::IsAutoJoin, true, OpenGuildBook(player.server).All);
  if (open) JoinGuild(player, *open);
});

}  // namespace

List<Ptr<UnionData>> Guilds(Server& server) {
  Rivals(server);
  auto guilds = OpenGuildBook(server).All.Copy();
  for (auto& guild : guilds) {
    guild->BattleValue = 0;
    for (auto& member : guild->Members) {
      FillFace(*member, server.FindPlayer(member->RoleId));
      guild->BattleValue += member->BattleValue;
    }
  }
  std::stable_sort(guilds.begin(), guilds.end(),
                   [](auto& a, auto& b) { return a->BattleValue > b->BattleValue; });
  for (size_t i = 0; i < guilds.size(); ++i) guilds[i]->RankIndex = int32_t(i);
  return guilds;
}

Ptr<UnionData> GuildOf(Player& player) {
  auto guilds = Guilds(player.server);
  return FirstWith(&UnionData::Id, player.data.UnionId, guilds);
}

Ptr<UnionData> FoundGuild(Player& leader, const std::string& name, int32_t logo) {
  if (FindGuildWith(leader)) throw Refusal("Already in a guild");
  JoinGuild(leader, *AddGuild(OpenGuildBook(leader.server), name, logo), kLeader);
  return GuildOf(leader);
}

void JoinGuild(Player& player, UnionData& guild, GuildJob job) {
  if (FindGuildWith(player)) throw Refusal("Already in a guild");
  AddMember(guild, player.id, job);
  FillFace(*guild.Members.back(), player);
  player.data.UnionId = guild.Id;
}

void LeaveGuild(Player& player) {
  auto guild = FindGuildWith(player);
  if (!guild) throw Refusal("Join a guild first");
  auto& members = guild->Members;
  std::erase_if(members.Edit(), [&](auto& member) { return member->RoleId == player.id; });
  player.data.UnionId.clear();
  if (members.empty())
    std::erase(OpenGuildBook(player.server).All.Edit(), guild);
  else if (!FirstWith(&UnionMembersData::Job, kLeader, members))
    members[0]->Job = kLeader;
}

}  // namespace Sandbox
