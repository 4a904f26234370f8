#include "sandbox/world/Guilds.h"

#include <algorithm>
#include <array>

#include "engine/base/Calendar.h"
#include "foundation/config/Guild.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

constexpr int32_t kFirstGuildId = 1001, kGuildLevelRowZero = 10000;
constexpr int32_t kLeastGuildLevel = 1;  // to join
constexpr size_t kGuildLogEntries = 50;
constexpr int64_t kLoggedContribution = 500;  // the log tells of each multiple that a member passes

constexpr struct {
  const char *name, *slogan, *announcement;
  int32_t level;
  size_t rivals;
  bool admitsAtOnce;
} kSeededGuilds[] = {
    {"Dawn Wardens", "First up, last to leave.", "Bring your best dragon to the trial!", 5, 14,
     false},
    {"Ember Court", "Keep the forge hot.", "Ask for help before you spend gems.", 4, 7, false},
    {"Moonlit Oak", "Deep roots, long nights.", "Bargain first, buy later.", 4, 8, true},
    {"Sky Lanterns", "We rise together.", "Every try at the boss counts.", 3, 6, false},
    {"Drumstick Club", "Eat well, hit hard.", "Tasks first, then dinner.", 2, 6, true},
    {"Meadow Friends", "Everyone is welcome.", "Say hello in the chat!", 1, 6, true}};
constexpr int kSeededGuildCount = int(std::size(kSeededGuilds));

struct GuildBook {
  List<Ptr<UnionData>> All = kEmpty;
  int32_t Founded = 0;
  int64_t Day = 0;  // that the members' `TodayDonate` is of
  // What each guild's members had contributed on the last such day before.
  int64_t DayBefore = 0;
  Map<std::string, int64_t> PointsBefore = {};
  // What those who left each guild on `Day` had contributed there.
  Map<std::string, int64_t> PointsOfLeavers = {};
  FIELDS(All, Founded, Day, DayBefore, PointsBefore, PointsOfLeavers)
};

std::vector<std::function<void(Player&, UnionData&)>>& GuildShares() {
  static std::vector<std::function<void(Player&, UnionData&)>> shares;
  return shares;
}

struct FeaturePayout {
  const char* feature;
  LeavingPayout::Take take;
};

std::vector<FeaturePayout>& LeavingPayouts() {
  static std::vector<FeaturePayout> payouts;
  return payouts;
}

void PayLeaver(Player& player, UnionData& guild) {
  if (IsRivalId(player.id)) return;
  std::string news = Sentence("You are no longer a member of {0}.", guild.Name);
  for (auto& payout : LeavingPayouts())
    MailPayout(player, payout.feature, {.unclaimed = payout.take(player, guild), .news = news});
}

// Returns whether there is such a level.
bool SetGuildLevel(UnionData& guild, int32_t level) {
  auto& row = Lookup<UnionLevelConfig>(kGuildLevelRowZero + level);
  if (!row) return false;
  guild.Level = level;
  guild.MaxExp = row->TotalExp - row->PreviousExp;
  guild.MaxMemberCount = row->MaxMemberCount;
  return true;
}

Ptr<UnionData> AddGuild(GuildBook& book, const std::string& name, int32_t logo) {
  auto guild = New<UnionData>();
  guild->Id = std::to_string(kFirstGuildId + book.Founded++);
  guild->Name = name;
  guild->Logo = logo;
  guild->MinLevel = kLeastGuildLevel;
  SetGuildLevel(*guild, 1);
  book.All.push_back(guild);
  return guild;
}

UnionMembersData& AddMember(UnionData& guild, const std::string& id, int32_t job) {
  auto member = New<UnionMembersData>();
  member->RoleId = id;
  member->Job = job;
  member->JoinTime = Time::UnixSeconds();
  guild.Members.push_back(member);
  return *member;
}

constexpr int kNoGuild = -1;

// The index of the guild that each rival begins in, by the rival's. They are dealt out from the
// strongest down, until each guild has its share. The seat after the last guild is for those who
// stay without one.
constexpr std::array<int, kRivalCount> kFirstGuilds = [] {
  std::array<int, kRivalCount> guilds{};
  size_t left[kSeededGuildCount + 1] = {}, placed = 0;
  for (int seat = 0; seat < kSeededGuildCount; ++seat)
    placed += left[seat] = kSeededGuilds[seat].rivals;
  left[kSeededGuildCount] = kRivalCount - placed;
  for (int turn = 0, rival = kRivalCount - 1; rival >= 0; ++turn) {
    int seat = turn % (kSeededGuildCount + 1);
    if (left[seat] == 0) continue;
    --left[seat];
    guilds[size_t(rival--)] = seat == kSeededGuildCount ? kNoGuild : seat;
  }
  return guilds;
}();

bool BeginsInGuild(int rival) { return kFirstGuilds[size_t(rival)] != kNoGuild; }

void SeedGuilds(GuildBook& book) {
  constexpr int64_t kOldestSeconds = 40 * kSecondsOfDay, kSecondsBetweenJoins = 47'000;
  for (auto& seed : kSeededGuilds) {
    auto guild = AddGuild(book, Localized(seed.name), book.Founded % GuildLimits::kFlags);
    guild->Slogan = seed.slogan;
    guild->Announcement = seed.announcement;
    guild->IsAutoJoin = seed.admitsAtOnce;
    SetGuildLevel(*guild, seed.level);
  }
  for (int dealt = 0; dealt < kRivalCount; ++dealt) {
    int rival = kRivalCount - 1 - dealt;
    if (!BeginsInGuild(rival)) continue;
    UnionData& guild = *book.All[size_t(kFirstGuilds[size_t(rival)])];
    int32_t job = std::max(GuildJob::Member, GuildJob::Leader - int32_t(guild.Members.size()));
    UnionMembersData& member = AddMember(guild, RivalId(rival), job);
    member.JoinTime += dealt * kSecondsBetweenJoins - kOldestSeconds;
    member.Donate = (guild.Level - 1) * 17 * (kRivalCount - dealt);
  }
}

int64_t PointsOfDay(const GuildBook& book, const UnionData& guild) {
  int64_t points = book.PointsOfLeavers.Get(guild.Id);
  for (auto& member : guild.Members) points += member->TodayDonate;
  return points;
}

GuildBook& OpenGuildBook(Server& server) {
  GuildBook& book = server.Shared<GuildBook>("Guilds");
  if (book.Founded == 0) SeedGuilds(book);
  if (book.Day == Today().number) return book;
  book.DayBefore = std::exchange(book.Day, Today().number);
  book.PointsBefore = {};
  for (auto& guild : book.All) {
    book.PointsBefore[guild->Id] = PointsOfDay(book, *guild);
    for (auto& member : guild->Members) member->TodayDonate = 0;
    // In an older save, some asked for more than their members have.
    auto leader = FirstWith(&UnionMembersData::Job, GuildJob::Leader, guild->Members);
    if (leader && IsRivalId(leader->RoleId)) guild->MinLevel = kLeastGuildLevel;
  }
  book.PointsOfLeavers = {};
  return book;
}

Ptr<UnionData> FindGuildWith(Player& player) {
  for (auto& guild : SavedGuilds(player.server))
    if (guild->FindMember(player.id)) return guild;
  return nullptr;
}

void FillMemberFaces(Server& server, const UnionData& guild) {
  for (auto& member : guild.Members) FillFace(*member, server.FindPlayer(member->RoleId));
}

RivalShare rivalsGuild([](Player& rival) {
  if (auto guild = FindGuildWith(rival)) rival.data.UnionId = guild->Id;
});

}  // namespace

bool HasOrHadGuild(Player& rival, int index) {
  return BeginsInGuild(index) || FindGuildWith(rival);
}

const List<Ptr<UnionData>>& SavedGuilds(Server& server) { return OpenGuildBook(server).All; }

List<Ptr<UnionData>> Guilds(Server& server) {
  Rivals(server);
  auto guilds = SavedGuilds(server).Copy();
  for (auto& guild : guilds) {
    guild->BattleValue = 0;
    for (auto& member : guild->Members) {
      Player& player = server.FindPlayer(member->RoleId);
      member->RoleName = player.data.Name;
      member->BattleValue = PowerOf(player);
      guild->BattleValue += member->BattleValue;
    }
  }
  std::stable_sort(guilds.begin(), guilds.end(),
                   [](auto& a, auto& b) { return a->BattleValue > b->BattleValue; });
  for (size_t i = 0; i < guilds.size(); ++i) guilds[i]->RankIndex = int32_t(i);
  return guilds;
}

Ptr<UnionData> GuildOf(Player& player) {
  auto guild = FindGuildWith(player);
  if (!guild) return nullptr;
  Guilds(player.server);
  FillMemberFaces(player.server, *guild);
  return guild;
}

Ptr<UnionData> RequireGuild(Player& player, int32_t leastJob) {
  auto guild = GuildOf(player);
  if (!guild) throw Refusal("Join an Alliance first");
  if (guild->FindMember(player.id)->Job < leastJob) throw Refusal("Only officers can do this");
  return guild;
}

GuildShare::GuildShare(std::function<void(Player&, UnionData&)> fill) {
  GuildShares().push_back(std::move(fill));
}

Ptr<UnionData> GuildAsSeenBy(Player& viewer, const UnionData& guild) {
  auto copy = New<UnionData>();
  Json::Read(Json::Write(guild), *copy);
  FillMemberFaces(viewer.server, *copy);
  copy->IsApply = bool(FirstWith(&UnionApplyData::RoleId, viewer.id, guild.Applies));
  auto self = copy->FindMember(viewer.id);
  if (!self || self->Job < GuildJob::Elder) copy->Applies = kEmpty;
  for (auto& applicant : copy->Applies)
    FillFace(*applicant, viewer.server.FindPlayer(applicant->RoleId));
  copy->SortMembers();
  copy->Slogan = Localized(copy->Slogan);
  copy->Announcement = Localized(copy->Announcement);
  for (auto& entry : copy->Log) entry->Content = Localized(entry->Content);
  if (!self) {
    copy->Announcement.clear();
    copy->Log = kEmpty;
    return copy;
  }
  self->LastOnlineTime = 0;
  copy->SelfJob = self->Job;
  for (auto& fill : GuildShares()) fill(viewer, *copy);
  return copy;
}

Ptr<UnionData> SendOwnGuild(Player& player) {
  auto guild = GuildOf(player);
  player.data.SelfUnionData = guild ? GuildAsSeenBy(player, *guild) : nullptr;
  return player.data.SelfUnionData;
}

LeavingPayout::LeavingPayout(const char* feature, Take take) {
  LeavingPayouts().push_back({feature, std::move(take)});
}

void WriteGuildLog(UnionData& guild, const std::string& text, int64_t time) {
  auto& log = guild.Log.Edit();
  auto later = std::ranges::find_if(log, [&](auto& entry) { return entry->Time > time; });
  log.insert(later, New<UnionLogData>(text, time));
  if (log.size() > kGuildLogEntries) log.erase(log.begin());
}

void Contribute(UnionData& guild, const std::string& roleId, int32_t points, int64_t time) {
  auto member = guild.FindMember(roleId);
  if (!member) return;
  member->Donate += points;
  if (time >= Today().start) member->TodayDonate += points;
  if (int64_t passed = member->Donate % kLoggedContribution; passed < points) {
    auto text = Sentence("{0} has contributed {1} points in all.", member->RoleName,
                         member->Donate - passed);
    WriteGuildLog(guild, text, time);
  }

  guild.CurExp += points;
  for (int32_t needed = guild.MaxExp; guild.CurExp >= needed; needed = guild.MaxExp) {
    if (!SetGuildLevel(guild, guild.Level + 1)) break;
    guild.CurExp -= needed;
    WriteGuildLog(guild, Sentence("The Alliance reached level {0}.", guild.Level), time);
  }
  guild.CurExp = std::min(guild.CurExp, guild.MaxExp);
}

int64_t ContributedOn(Server& server, const UnionData& guild, int64_t day) {
  GuildBook& book = OpenGuildBook(server);
  if (day == book.Day) return PointsOfDay(book, guild);
  return day == book.DayBefore ? book.PointsBefore.Get(guild.Id) : 0;
}

Ptr<UnionData> FoundGuild(Player& leader, const std::string& name, int32_t logo) {
  if (FindGuildWith(leader)) throw Refusal("You are in an Alliance already");
  JoinGuild(leader, *AddGuild(OpenGuildBook(leader.server), name, logo), GuildJob::Leader);
  return GuildOf(leader);
}

void JoinGuild(Player& player, UnionData& guild, int32_t job) {
  if (FindGuildWith(player)) throw Refusal("You are in an Alliance already");
  FillFace(AddMember(guild, player.id, job), player);
  player.data.UnionId = guild.Id;
  for (auto& each : SavedGuilds(player.server))
    std::erase_if(each->Applies.Edit(), [&](auto& entry) { return entry->RoleId == player.id; });
  SendGuildReminders(player);
}

void LeaveGuild(Player& player) {
  auto guild = FindGuildWith(player);
  if (!guild) throw Refusal("Join an Alliance first");
  PayLeaver(player, *guild);
  GuildBook& book = OpenGuildBook(player.server);
  book.PointsOfLeavers[guild->Id] += guild->FindMember(player.id)->TodayDonate;
  auto& members = guild->Members;
  std::erase_if(members.Edit(), [&](auto& member) { return member->RoleId == player.id; });
  player.data.UnionId.clear();
  player.data.SelfUnionData = nullptr;
  if (members.empty())
    std::erase(book.All.Edit(), guild);
  else if (guild->CountWithJob(GuildJob::Leader) == 0)
    members[0]->Job = GuildJob::Leader;
}

}  // namespace Sandbox
