/*
 * Keeps the state of a guild's trial and moves it through the day. TrialOf is the way in: on a new
 * day it plays the old trial to its end, mails unclaimed rewards and starts afresh, then plays the
 * rivals up to now. Rivals and players change the trial through the same Inspire and Wound. Kills
 * doubles as the index of the current boss, and the claim counters in the shares are indexes too,
 * so the configured lists must keep their order.
 */
#include "sandbox/handlers/guildtrial/TrialDay.h"

#include <algorithm>

#include "foundation/ConfigManager.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Limits.h"

namespace Sandbox {
namespace {

constexpr int32_t kLastFightingHour = 22;
constexpr int64_t kInspirationSeconds = 3 * 3600;

const auto& TrialBosses() { return ConfigManager::Instance().GetList<UnionChallengeLevelConfig>(); }
const auto& TrialTargets() { return ConfigManager::Instance().GetList<UnionChallengeAchConfig>(); }

void PlayRivalTrialFight(TrialDay& trial, UnionData& guild, const RivalTurn& turn) {
  ++trial.Shares[turn.member->RoleId].Fights;
  double bonus = kBonusOfInspiration * double(trial.LayersAt(turn.time));
  // Damage of 1000 with two layers becomes 1100. If the boss has 700 left, the remaining 400 goes
  // to the next one, and what is left after the last boss is lost.
  auto left = int64_t(double(turn.damage) * (1 + bonus));
  while (left > 0 && !trial.IsCleared()) {
    int64_t dealt = std::min(left, trial.Health());
    trial.Wound(guild, *turn.member, dealt, turn.time);
    left -= dealt;
  }
}

void PlayTrial(Server& server, TrialDay& trial, UnionData& guild) {
  // An old trial is played no further than its own last hour, so after that hour later calls
  // return at once.
  int64_t until = std::min(Time::UnixSeconds(), trial.FightsEnd());
  if (until <= trial.PlayedUntil) return;
  int64_t from = std::exchange(trial.PlayedUntil, until);
  auto turnsOf = [&](const char* deed, int32_t turnsADay) {
    auto turns = RivalTurns(server, guild, deed, turnsADay, from, until);
    std::erase_if(turns, [&](const RivalTurn& turn) { return !trial.IsOpenTo(*turn.member); });
    return turns;
  };
  auto inspirations = turnsOf("inspire", 1);
  auto next = inspirations.begin();
  // Merges the two lists of turns by time, which needs both to be sorted. An inspiration in the
  // same second as a fight comes first and counts for it.
  auto inspireUntil = [&](int64_t time) {
    for (; next != inspirations.end() && next->time <= time; ++next)
      trial.Inspire(guild, *next->member, next->time);
  };
  for (auto& turn : turnsOf("trial", kTrialFightsADay)) {
    inspireUntil(turn.time);
    PlayRivalTrialFight(trial, guild, turn);
  }
  // Inspirations after the last fight still have to be entered, as the span won't be played again.
  inspireUntil(until);
}

constexpr const char* kTrialTitle = "Alliance Trial";

// Marks what the member could claim as claimed, and returns it.
Items TakeRewardsDue(TrialDay& trial, const UnionMembersData& member) {
  if (!trial.IsOpenTo(member)) return {};
  TrialShare& share = trial.Shares[member.RoleId];
  Items due = trial.KillRewardsDue(share);
  AddItems(due, share.TargetRewardsDue());
  // The counters move only after the rewards were added up, since these are the gap between the
  // counters and what was reached.
  share.ClaimedKills = trial.Kills;
  share.ClaimedTargets = share.ReachedTargets();
  return due;
}

void MailUnclaimedRewards(Server& server, TrialDay& trial, const UnionData& guild) {
  for (auto& member : guild.Members)
    if (trial.Shares.contains(member->RoleId))
      MailPayout(server.FindPlayer(member->RoleId), kTrialTitle, {TakeRewardsDue(trial, *member)});
}

// The rewards have to be taken while the player is still in the guild, because the member's record
// decides whether the trial was open.
LeavingPayout payLeaver(kTrialTitle, [](Player& player, UnionData& guild) {
  return TakeRewardsDue(TrialOf(player.server, guild), *guild.FindMember(player.id));
});

}  // namespace

int32_t TrialShare::ReachedTargets() const {
  // The count serves as an index, so the targets must rise. With targets of 100, 200 and 500,
  // damage of 250 gives 2.
  return int32_t(
      std::ranges::count_if(TrialTargets(), [&](auto& row) { return row->DamageSum <= Damage; }));
}

Items TrialShare::TargetRewardsDue() const {
  Items due;
  for (int32_t i = ClaimedTargets; i < ReachedTargets(); ++i)
    AddItems(due, ItemsOf(TrialTargets()[i]->DamReward, TrialTargets()[i]->DamRewardCount));
  return due;
}

bool TrialDay::IsOpenTo(const UnionMembersData& member) const {
  // Measured against the trial's own day, not today, so that an old trial is still judged rightly
  // when its rewards are mailed.
  return member.JoinTime < TimeOnDay(Day, 0, 0);
}

int64_t TrialDay::FightsEnd() const { return TimeOnDay(Day, kLastFightingHour, 0); }

bool TrialDay::IsCleared() const { return size_t(Kills) >= TrialBosses().size(); }

const UnionChallengeLevelConfig& TrialDay::Boss() const {
  // After the last kill the index would lie one past the end, so it stays on the last boss. The
  // list must not be empty.
  return *TrialBosses()[std::min(size_t(Kills), TrialBosses().size() - 1)];
}

Items TrialDay::KillRewardsDue(const TrialShare& share) const {
  Items due;
  // A kill counts for each member who takes part, whoever struck the blow. With one claimed and
  // three kills, the rewards of bosses 1 and 2 by index are due.
  for (int32_t i = share.ClaimedKills; i < Kills; ++i)
    AddItems(due, ItemsOf(TrialBosses()[i]->KillRewardItem, TrialBosses()[i]->KillRewardItemCount));
  return due;
}

void TrialDay::Inspire(UnionData& guild, const UnionMembersData& member, int64_t time) {
  if (LayersAt(time) == 0)
    WriteGuildLog(guild, Sentence("{0} inspired the Alliance.", member.RoleName), time);
  // This must come before the new end time is set, or layers that have run out would count again.
  // Three expired layers become 1, while five active ones stay 5 and only gain time.
  Layers = std::min(LayersAt(time) + 1, kMostInspirations);
  InspiredUntil = time + kInspirationSeconds;
  Shares[member.RoleId].InspireTime = time;
}

int32_t TrialDay::Wound(UnionData& guild, const UnionMembersData& member, int64_t damage,
                        int64_t time) {
  const UnionChallengeLevelConfig& boss = Boss();
  // The health and the boxes are worked out before the wounds change, because Health() reads them.
  int64_t left = Health() - damage;
  int32_t boxes = TrialBoxesAt(boss, left) - TrialBoxesAt(boss, Health());
  Log.push_back(New<UnionLogs>(member.RoleName, boss.Id, left == 0, true, damage, boxes));
  Shares[member.RoleId].Damage += damage;
  Wounds += damage;
  if (left > 0) return boxes;
  // The next boss starts unhurt. Its share of a larger blow has to come in a call of its own.
  Wounds = 0;
  ++Kills;
  WriteGuildLog(guild, Sentence("{0} defeated boss {1} of the trial.", member.RoleName, Kills),
                time);
  return boxes;
}

TrialDay& TrialOf(Server& server, UnionData& guild) {
  TrialDay& trial = server.Shared<TrialDay>("GuildTrial " + guild.Id);
  if (Period today = Today(); trial.Day != today.number) {
    // Day 0 marks a trial that never began, which has nothing to play. The order matters: the last
    // turns can still earn rewards, and these must be mailed before the new period wipes the
    // shares.
    if (trial.Day != 0) PlayTrial(server, trial, guild);
    MailUnclaimedRewards(server, trial, guild);
    BeginPeriod(server, "GuildTrial " + guild.Id, &TrialDay::Day, today,
                {.PlayedUntil = today.start});
  }
  PlayTrial(server, trial, guild);
  return trial;
}

}  // namespace Sandbox
