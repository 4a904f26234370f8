// Two ladders of rewards, each paid once a day: achievements for the player's score in an event,
// and tiers for the star diamonds that the guild has spent today.
#include <algorithm>

#include "foundation/config/Props.h"
#include "sandbox/Handler.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox::GuildWar {
namespace {

// Its id is its position in the ladder, from 1.
struct Milestone {
  int32_t points;
  Items rewards;
};

struct Ladder {
  const char* claimsName;
  std::vector<Milestone> steps;
};

const Ladder kAchievements{"GuildWarAchievements",
                           {{10, {{kDragonScale, 30}, {Props::Gold, 5000}}},
                            {50, {{kDragonScale, 40}, {kSmallFragment, 1}}},
                            {100, {{kDragonScale, 50}, {kDragonFruit, 1}}},
                            {200, {{kDragonScale, 60}, {kEggShell, 5}, {Props::Gems, 20}}},
                            {350, {{kDragonScale, 80}, {kMediumFragment, 1}}},
                            {550, {{kDragonScale, 100}, {kDragonFruit, 2}, {Props::Hourglass, 3}}},
                            {800, {{kDragonScale, 120}, {kEggShell, 10}, {Props::Gems, 40}}},
                            {1200, {{kDragonScale, 150}, {kBigFragment, 1}}},
                            {1800, {{kDragonScale, 200}, {kEggShell, 15}, {Props::DragonLure, 2}}},
                            {2500, {{kDragonScale, 300}, {kEggShell, 20}, {Props::Gems, 100}}}}};

const Ladder kTopUpTiers{"GuildWarTopUps",
                         {{10, {{kDragonFruit, 1}}},
                          {100, {{kDragonScale, 100}}},
                          {300, {{kMediumFragment, 1}}},
                          {600, {{kEggShell, 20}}},
                          {1500, {{Props::Gems, 200}}}}};

enum ClaimState : int32_t { kNotEarned, kReady, kClaimed };
constexpr int32_t kDailyLimit = 1;

ClaimState StateOfStep(Player& player, const Ladder& ladder, int32_t id, int64_t points) {
  if (player.Own<PurchaseCounts>(ladder.claimsName).Get(id, kDailyLimit) > 0) return kClaimed;
  return points >= ladder.steps[size_t(id - 1)].points ? kReady : kNotEarned;
}

template <class Row>
List<Ptr<Row>> RowsOfLadder(Player& player, const Ladder& ladder, int64_t points) {
  List<Ptr<Row>> rows;
  for (const Milestone& step : ladder.steps) {
    auto id = int32_t(rows.size() + 1);
    auto row = New<Row>(id, step.points, StateOfStep(player, ladder, id, points));
    for (auto& reward : step.rewards) {
      row->Props.push_back(reward.Id);
      row->PropsCount.push_back(int32_t(reward.Count));
    }
    rows.push_back(row);
  }
  return rows;
}

bool IsAnyStepReady(Player& player, const Ladder& ladder, int64_t points) {
  for (int32_t id = 1; id <= std::ssize(ladder.steps); ++id)
    if (StateOfStep(player, ladder, id, points) == kReady) return true;
  return false;
}

// Marks what was reached on a day and not claimed, and returns its rewards.
Items TakeLeftSteps(Player& player, const Ladder& ladder, int64_t points, int64_t day) {
  auto& claims = player.Own<PurchaseCounts>(ladder.claimsName).Rows;
  Items rewards;
  for (int32_t id = 1; id <= std::ssize(ladder.steps); ++id) {
    const Milestone& step = ladder.steps[size_t(id - 1)];
    if (points < step.points || !MarkPaid(claims[id].Period, day)) continue;
    claims[id].Times = 1;
    AddItems(rewards, step.rewards);
  }
  return rewards;
}

void ClaimStep(Player& player, const Ladder& ladder, int64_t id, int64_t points) {
  if (id < 1 || size_t(id) > ladder.steps.size()) throw Refusal("There is no such reward");
  ClaimState state = StateOfStep(player, ladder, int32_t(id), points);
  if (state == kClaimed) throw Refusal("You have claimed this today");
  if (state == kNotEarned) throw Refusal("This takes more points");
  player.Own<PurchaseCounts>(ladder.claimsName).Add(int32_t(id), kDailyLimit, 1);
  GrantAndShow(player, ladder.steps[size_t(id - 1)].rewards);
}

// The best score of the events that a day has seen so far.
struct BestScore {
  int64_t Day = 0, Points = 0;
  FIELDS(Day, Points)
};

const PeriodRecord<BestScore> bestScores("GuildWarBestScore", &BestScore::Day, Today, kLetterTitle,
                                         [](Player& player, const BestScore& best) {
                                           return Payout{TakeLeftSteps(player, kAchievements,
                                                                       best.Points, best.Day)};
                                         });

CloseListener keepBestScore([](Player& player, const Event& event, int64_t day) {
  auto* member = event.FindMember(player.id);
  if (!member) return;
  if (day < Today().number) {
    MailPayout(player, kLetterTitle, {TakeLeftSteps(player, kAchievements, member->Score, day)});
  } else {
    int64_t& best = bestScores.Of(player).Points;
    best = std::max(best, member->Score);
  }
});

int64_t BestScoreToday(Player& player) {
  int64_t best = bestScores.Of(player).Points;
  auto* member = HasVisited(player) ? CurrentEvent(player.server).FindMember(player.id) : nullptr;
  return member ? std::max(best, member->Score) : best;
}

Command getAchievements("DKGetAchievementInfo", [](Player& player) {
  int64_t score = BestScoreToday(player);
  return DKAchievementData{score,
                           RowsOfLadder<DKAchievementDataList>(player, kAchievements, score)};
});

Command claimAchievement("DKGetAchievementReward", [](Player& player, int64_t id) {
  ClaimStep(player, kAchievements, id, BestScoreToday(player));
});

GuildReminder remindOfAchievements(EBadgeIDEnum::DragonKingdom_Feats, [](Player& player, auto&) {
  return IsAnyStepReady(player, kAchievements, BestScoreToday(player));
});

struct GuildTopUps {
  int64_t Day = 0, PlayedUntil = 0, Points = 0;
  std::vector<std::string> Contributors;
  std::vector<std::vector<std::string>> Claimers;  // by tier
  FIELDS(Day, PlayedUntil, Points, Contributors, Claimers)
};

void AddOnce(std::vector<std::string>& roleIds, const std::string& roleId) {
  if (std::ranges::count(roleIds, roleId) == 0) roleIds.push_back(roleId);
}

// At each turn a rival buys a small pack, and claims what the guild has earned.
void PlayTopUpTurn(Server& server, GuildTopUps& topUps, const std::string& roleId) {
  constexpr double kTypicalPurchase = 20;
  topUps.Points += MadeUpScore(FindCharacter(server, roleId), "top-up", kTypicalPurchase);
  AddOnce(topUps.Contributors, roleId);
  for (size_t i = 0; i < kTopUpTiers.steps.size(); ++i)
    if (topUps.Points >= kTopUpTiers.steps[i].points) AddOnce(topUps.Claimers[i], roleId);
}

void PlayTopUps(Server& server, GuildTopUps& topUps, const UnionData& guild, int64_t until) {
  constexpr int32_t kRivalTurns = 3;
  int64_t from = std::exchange(topUps.PlayedUntil, until);
  for (auto& turn : RivalTurns(server, guild, "top-up", kRivalTurns, from, until))
    PlayTopUpTurn(server, topUps, turn.member->RoleId);
}

void EndTopUpDay(Server& server, GuildTopUps& topUps, const UnionData& guild) {
  int64_t end = TimeOnDay(topUps.Day + 1, 0, 0);
  PlayTopUps(server, topUps, guild, end);
  for (auto& member : guild.Members) {
    if (IsRivalId(member->RoleId) || member->JoinTime >= end) continue;
    Player& player = server.FindPlayer(member->RoleId);
    MailPayout(player, kLetterTitle,
               {TakeLeftSteps(player, kTopUpTiers, topUps.Points, topUps.Day)});
  }
}

GuildTopUps& TopUpsOf(Server& server, const UnionData& guild) {
  auto& topUps = server.Shared<GuildTopUps>("GuildTopUps " + guild.Id);
  if (Period today = Today(); topUps.Day != today.number) {
    if (topUps.Day != 0) EndTopUpDay(server, topUps, guild);
    BeginPeriod(server, "GuildTopUps " + guild.Id, &GuildTopUps::Day, today,
                {.PlayedUntil = today.start});
  }
  topUps.Claimers.resize(kTopUpTiers.steps.size());
  PlayTopUps(server, topUps, guild, Time::UnixSeconds());
  return topUps;
}

LeavingPayout payTopUps(kLetterTitle, [](Player& player, UnionData& guild) {
  auto& topUps = TopUpsOf(player.server, guild);
  return TakeLeftSteps(player, kTopUpTiers, topUps.Points, topUps.Day);
});

GuildReminder remindOfTopUps(EBadgeIDEnum::DragonKingdom_TopUp, [](Player& player,
                                                                   UnionData& guild) {
  return IsAnyStepReady(player, kTopUpTiers, TopUpsOf(player.server, guild).Points);
});

StarDiamondsSpent countTopUp([](Player& player, int64_t price) {
  auto guild = GuildOf(player);
  if (!guild) return;
  auto& topUps = TopUpsOf(player.server, *guild);
  topUps.Points += price;
  AddOnce(topUps.Contributors, player.id);
});

List<std::string> AsList(const std::vector<std::string>& roleIds) {
  List<std::string> list = kEmpty;
  for (auto& id : roleIds) list.push_back(id);
  return list;
}

Command getTopUps("DKGetAchievementCharged", [](Player& player) {
  auto guild = RequireGuild(player);
  auto& topUps = TopUpsOf(player.server, *guild);
  GuildTopupDataCollection reply;
  reply.CurrentNum = int32_t(std::min<int64_t>(topUps.Points, INT32_MAX));
  reply.Achievement = RowsOfLadder<GuildTopupData>(player, kTopUpTiers, topUps.Points);
  reply.ListPlayerIds = AsList(topUps.Contributors);
  for (auto& claimers : topUps.Claimers) reply.ListClaimedPlayerIds.push_back(AsList(claimers));
  reply.PlayerCount = int32_t(guild->Members.size());
  return reply;
});

Command claimTopUp("DKGetAchievementChargedReward", [](Player& player, int64_t id) {
  auto& topUps = TopUpsOf(player.server, *RequireGuild(player));
  ClaimStep(player, kTopUpTiers, id, topUps.Points);
  AddOnce(topUps.Claimers[size_t(id - 1)], player.id);
});

}  // namespace
}  // namespace Sandbox::GuildWar
