/*
 * Moves the server's single boss run along whenever it is asked for. CurrentBossRun compares the
 * saved run with the calendar, plays the rivals' fights up to now and, once the end has passed,
 * mails the prizes and starts afresh. Blows of players and rivals alike go through
 * GuildBossFight::Wound, which keeps a member's share and the guild's totals in step. The rankings
 * are worked out from those sums on each call.
 */
#include "sandbox/handlers/guildboss/BossRun.h"

#include <algorithm>
#include <map>

#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

constexpr int32_t kDaysOfRun = 3, kSecondRunDay = 4, kRivalFightsADay = 2, kLoggedLevels = 5;

// Gives the run of today or, on the free day between, the next one. On a Thursday today is monday
// + 3, so the run starts at monday + 4, Friday, and ends at monday + 7, the next Monday at 0:00.
// PlayedUntil begins at the start, so rivals don't fight earlier.
BossRun RunByCalendar() {
  int64_t today = Today().number, monday = today - (DayOfWeek() - 1);
  int64_t first = today < monday + kDaysOfRun ? monday : monday + kSecondRunDay;
  int64_t start = TimeOnDay(first, 0, 0);
  return {start, TimeOnDay(first + kDaysOfRun, 0, 0), start};
}

// Spreads a rival's damage over the levels. With 500 damage against 300 health left, 300 fell the
// level and the other 200 go to the next, for at most kGuildFightRounds steps.
void PlayRivalFight(GuildBossFight& fight, UnionData& guild, const RivalTurn& turn) {
  ++fight.Shares[turn.member->RoleId].Fights;
  int64_t left = turn.damage;
  for (int32_t round = 0; round < kGuildFightRounds && left > 0; ++round) {
    int64_t dealt = std::min(left, fight.Health());
    fight.Wound(guild, *turn.member, dealt, turn.time);
    left -= dealt;
  }
}

void PlayBossRun(Server& server, BossRun& run) {
  // A late call must not let rivals fight past the end.
  int64_t until = std::min(Time::UnixSeconds(), run.End);
  // Also covers a run that hasn't started, whose PlayedUntil lies ahead.
  if (until <= run.PlayedUntil) return;
  int64_t from = std::exchange(run.PlayedUntil, until);
  for (auto& guild : Guilds(server))
    for (auto& turn : RivalTurns(server, *guild, "boss", kRivalFightsADay, from, until))
      PlayRivalFight(run.Fights[guild->Id], *guild, turn);
}

void SendBossPrize(Server& server, const std::string& roleId, int32_t rankType, int32_t place) {
  auto result = rankType == UnionBossConfig::kGuildRankType
                    ? "Your Alliance finished in place {0} against the boss."
                    : "You finished in place {0} against the boss.";
  MailPrize(server.FindPlayer(roleId), {.title = "Alliance Boss: your place",
                                        .content = Sentence(result, place),
                                        .items = PrizeOfPlace(rankType, place)});
}

// A guild's prize goes to those who have fought for it and are still its members.
void SendBossPrizes(Server& server, BossRun& run) {
  int32_t place = 0;
  // Personal prizes go out whatever guild the fighter is in by now. Places in mails and prizes
  // count from 1.
  for (auto& fighter : RankFighters(run))
    SendBossPrize(server, fighter.id, UnionBossConfig::kPersonalRankType, ++place);
  place = 0;
  for (auto& guild : RankGuilds(server, run)) {
    ++place;
    for (auto& [roleId, share] : run.Fights[guild.id].Shares)
      if (server.FindPlayer(roleId).data.UnionId == guild.id)
        SendBossPrize(server, roleId, UnionBossConfig::kGuildRankType, place);
  }
}

// Of two with the same damage, the one who got there first is ahead.
std::vector<BossPlace> SortedPlaces(std::vector<BossPlace> places) {
  std::erase_if(places, [](const BossPlace& place) { return place.damage < 1; });
  // The negated damage puts the highest first while the time still sorts upwards: 500 at time 10
  // comes before 500 at time 20, and both before 300 at time 5.
  std::ranges::stable_sort(
      places, {}, [](const BossPlace& place) { return std::pair(-place.damage, place.time); });
  return places;
}

BossRun& SavedBossRun(Server& server) { return server.Shared<BossRun>("GuildBoss"); }

// Until somebody asks for the boss there is no run, and no need to make the rivals for it.
WhileOnline followBossRun([](Player& player) {
  if (SavedBossRun(player.server).End > 0) CurrentBossRun(player.server);
});

}  // namespace

const UnionBossConfig& GuildBossFight::Level() const {
  return *ConfigManager::Instance().GetConfigByIndex<UnionBossConfig>(LevelIndex);
}

bool GuildBossFight::IsAtLastLevel() const {
  return Level().Id == ConfigManager::Instance().GetLastConfig<UnionBossConfig>()->Id;
}

// `damage` must not exceed Health(). Wounds return to 0 when the level falls, so a surplus would
// count in the totals without hurting the next level. Damage runs on over all levels, Wounds
// belongs to the present one.
bool GuildBossFight::Wound(UnionData& guild, const UnionMembersData& member, int64_t damage,
                           int64_t time) {
  BossShare& share = Shares[member.RoleId];
  share.Damage += damage;
  Damage += damage;
  Wounds += damage;
  share.Time = Time = time;
  if (Health() > 0) return false;
  // Has to come before LevelIndex moves, as it names the fallen level. Levels 5, 10, 15 and so on
  // are logged.
  if (int32_t level = Level().LevelNum; level % kLoggedLevels == 0) {
    auto text = Sentence("{0} beat the level {1} boss.", member.RoleName, level);
    WriteGuildLog(guild, text, time);
  }
  Wounds = 0;
  if (!IsAtLastLevel()) ++LevelIndex;
  return true;
}

BossRun& CurrentBossRun(Server& server) {
  BossRun& run = SavedBossRun(server);
  BossRun current = RunByCalendar();
  // The same run keeps its fights and just takes over the calendar's times.
  if (IsSameStart(run.Start, current.Start)) {
    run.Start = current.Start;
    run.End = current.End;
  } else if (run.Start > Time::UnixSeconds()) {
    run = {};  // the clock was ahead
  }
  // An empty run has its end at 0 and passes here too. It has no fights to play or reward, so it's
  // simply replaced by the current run.
  if (Time::UnixSeconds() >= run.End) {
    // The rivals' last fights must be in before the places are settled. The replacement comes last
    // because it discards the fights the prizes depend on, and it keeps the prizes from being sent
    // twice.
    PlayBossRun(server, run);
    SendBossPrizes(server, run);
    run = current;
  }
  PlayBossRun(server, run);
  return run;
}

std::vector<BossPlace> RankGuilds(Server& server, const BossRun& run) {
  std::vector<BossPlace> places;
  for (auto& [id, fight] : run.Fights)
    if (FirstWith(&UnionData::Id, id, SavedGuilds(server)))
      places.push_back({id, fight.Damage, fight.Time});
  return SortedPlaces(places);
}

std::vector<BossPlace> RankFighters(const BossRun& run) {
  std::map<std::string, BossPlace> sums;
  for (auto& [guildId, fight] : run.Fights) {
    for (auto& [id, share] : fight.Shares) {
      BossPlace& sum = sums[id];
      // Whoever fought for two guilds in one run is ranked by the sum: 300 at time 10 and 200 at
      // time 40 make 500 at time 40.
      sum = {id, sum.damage + share.Damage, std::max(sum.time, share.Time)};
    }
  }
  std::vector<BossPlace> places;
  for (auto& [id, sum] : sums) places.push_back(sum);
  return SortedPlaces(places);
}

}  // namespace Sandbox
