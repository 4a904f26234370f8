/*
 * Lets guild members fight a chain of bosses together each day, inspire the guild and claim what
 * was earned. The handlers build a Contender, which fetches the trial through TrialOf and thereby
 * brings the rivals' deeds up to date first. Inspiring and fighting must pass RequireOpenTrial,
 * while claiming depends only on what is due and so goes on after the fights have ended. A fight
 * is first resolved against Fighter copies of the bosses, and then its wounds are entered into the
 * shared trial boss by boss.
 */
#include <algorithm>

#include "foundation/ConfigManager.h"
#include "foundation/config/Enums.h"
#include "foundation/config/Props.h"
#include "records/Battle.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/handlers/guildtrial/TrialDay.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rewards.h"

namespace Sandbox {
namespace {

constexpr int32_t kCoinsOfTrialFight = 10;

// A player in today's trial of the own guild.
struct Contender {
  Player& player;
  // Members are initialized in the order of their declaration, so the guild has to stand before
  // the member and the trial, which are both taken from it.
  Ptr<UnionData> guild = RequireGuild(player);
  const UnionMembersData& member = *guild->FindMember(player.id);
  TrialDay& trial = TrialOf(player.server, *guild);

  // The share is created empty on first use, so even looking at the trial gives a player one. The
  // trial is a reference, which is why a const Contender can still change it.
  TrialShare& Share() const { return trial.Shares[player.id]; }
  bool TakesPart() const { return trial.IsOpenTo(member); }
  bool CanAct() const {
    return TakesPart() && Time::UnixSeconds() < trial.FightsEnd() && !trial.IsCleared();
  }
  // Unused ones are left also when it isn't time to fight.
  int32_t FightsLeft() const { return trial.IsCleared() ? 0 : kTrialFightsADay - Share().Fights; }
  // A time of 0 means not yet inspired. The result is 1 or 0, and it renews itself because the
  // shares begin anew with each day's trial.
  int32_t InspirationsLeft() const { return !trial.IsCleared() && Share().InspireTime == 0; }
  Items KillRewardsDue() const { return TakesPart() ? trial.KillRewardsDue(Share()) : Items(); }

  // The more telling reasons come first, so that the last check can fail only because of the hour.
  void RequireOpenTrial() const {
    if (!TakesPart()) throw Refusal("New members need to wait for the next round of trials");
    if (trial.IsCleared()) throw Refusal("All of today's bosses have fallen");
    if (!CanAct()) throw Refusal("This isn't open right now");
  }
};

GuildReminder remindOfInspiration(EBadgeIDEnum::UNION_CHALLENGE_INSPIRE, [](Player& player, auto&) {
  Contender self{player};
  return self.CanAct() && self.InspirationsLeft() > 0;
});
GuildReminder remindOfTrialFights(EBadgeIDEnum::UNION_CHALLENGE_NUM, [](Player& player, auto&) {
  Contender self{player};
  return self.CanAct() && self.FightsLeft() > 0;
});
GuildReminder remindOfKills(EBadgeIDEnum::UNION_CHALLENGE_REWARD, [](Player& player, auto&) {
  // CanAct isn't asked here, since rewards stay claimable after the last fighting hour.
  return !Contender{player}.KillRewardsDue().empty();
});
GuildReminder remindOfDamage(EBadgeIDEnum::UNION_CHALLENGE_DAMAGE_REWARD,
                             [](Player& player, auto&) {
                               return !Contender{player}.Share().TargetRewardsDue().empty();
                             });

List<Ptr<DamageRankData>> RankTrialDamage(const Contender& self) {
  List<Ptr<DamageRankData>> rows = kEmpty;
  for (auto& [roleId, share] : self.trial.Shares) {
    // Who has only looked at the trial or inspired the guild has a share too, but no place in the
    // ranking.
    if (share.Damage < 1) continue;
    auto row = New<DamageRankData>();
    FillFace(*row, self.player.server.FindPlayer(roleId));
    row->Damage = share.Damage;
    rows.push_back(row);
  }
  // Equal damage keeps the order of the shares and still gets separate places: 500, 300 and 300
  // become places 1, 2 and 3.
  std::ranges::stable_sort(rows.Edit(), std::greater(), [](auto& row) { return row->Damage; });
  int32_t place = 0;
  for (auto& row : rows) row->RankIndex = ++place;
  return rows;
}

UnionChallengeData DescribeTrial(const Contender& self) {
  const TrialDay& trial = self.trial;
  const UnionChallengeLevelConfig& boss = trial.Boss();
  int64_t now = Time::UnixSeconds();
  UnionChallengeData state;
  state.ChallengeTimes = self.FightsLeft();
  state.InspireTimes = self.InspirationsLeft();
  // At 20:00 there are 7200 seconds left to fight and 14400 of the day, which leaves 7200 for the
  // rewards alone. At 23:00 the first is 0 and the second 3600.
  state.ChallengeRemainTime = std::max<int64_t>(trial.FightsEnd() - now, 0);
  state.RewardRemainTime = Today().SecondsLeft() - state.ChallengeRemainTime;

  state.ConfigId = boss.Id;
  state.MaxHp = state.MonsterHp = boss.Hp;
  state.CurHp = trial.Health();
  state.MaxBox = boss.HarmRewardItemCount;
  // The number of boxes grows as the health falls, and Wound hands out the difference between two
  // such numbers.
  state.CurBox = TrialBoxesAt(boss, state.CurHp);
  state.HarmReward = New<UnionRewards>(boss.HarmRewardItem, boss.HarmRewardItemCount);
  state.Rewards = AsGuildRewards(ItemsOf(boss.KillRewardItem, boss.KillRewardItemCount));
  state.Rewards.push_back(state.HarmReward);

  state.BuffLayer = trial.LayersAt(now);
  state.BuffMaxLayer = kMostInspirations;
  // Three layers give 0.15, the most is five layers with 0.25.
  state.Buff = kBonusOfInspiration * float(state.BuffLayer);
  state.BuffLastTime = int32_t(std::max<int64_t>(trial.InspiredUntil - now, 0));
  for (auto& member : self.guild->Members) {
    // Get adds no share for members who have none. They are listed with a time of 0 and so end up
    // last in the order below.
    int64_t time = trial.Shares.Get(member->RoleId).InspireTime;
    state.InspireList.push_back(New<UnionInspire>(member->RoleName, time));
  }
  std::ranges::stable_sort(state.InspireList.Edit(), std::greater(),
                           [](auto& entry) { return entry->Time; });
  state.DamageRank = RankTrialDamage(self);
  return state;
}

Command getTrial("GetUnionChallengeData", [](Player& player) { return DescribeTrial({player}); });

Command inspire("UnionChallengeInspire", [](Player& player) {
  Contender self{player};
  self.RequireOpenTrial();
  if (self.InspirationsLeft() < 1) throw Refusal("You have inspired your Alliance today");
  self.trial.Inspire(*self.guild, self.member, Time::UnixSeconds());
  SendGuildReminders(player);
  // Described after the change, so that the reply already holds the new layer and its time.
  return DescribeTrial(self);
});

// Enters what the fight did to each boss, and returns the boxes.
Items WoundBosses(const Contender& self, const std::vector<Fighter>& bosses, BattleData& record) {
  TrialDay& trial = self.trial;
  Items boxes;
  // Both totals are built anew from what is really entered into the trial.
  record.LeftTotalDamage = record.RightMaxHp = 0;
  for (const Fighter& boss : bosses) {
    // The first boss went into the fight with the trial's earlier wounds, which don't belong to
    // this fight. If 400 of 1000 were gone before and the boss fell, 600 is entered. A kill sets
    // the trial's wounds to 0, so for the next boss the full amount counts.
    int64_t dealt = std::min(boss.wounds - trial.Wounds, trial.Health());
    if (dealt < 1) break;
    record.LeftTotalDamage += dealt;
    record.RightMaxHp += boss.attributes.hp;
    // This has to be read before Wound, as a kill makes Boss() return the next one.
    int32_t boxId = trial.Boss().HarmRewardItem;
    if (int32_t count = trial.Wound(*self.guild, self.member, dealt, Time::UnixSeconds()))
      AddItems(boxes, {{boxId, count}});
    // A boss that still stands has ended the chain, so the ones behind it weren't reached.
    if (boss.Health() > 0) break;
  }
  return boxes;
}

Command challengeTrial("UnionChallenge", [](Player& player) {
  Contender self{player};
  TrialDay& trial = self.trial;
  self.RequireOpenTrial();
  if (self.FightsLeft() < 1) throw Refusal("No attempts are left");
  // The attempt counts whatever the outcome of the fight.
  ++self.Share().Fights;

  Fighter hero = FighterOf(player);
  std::vector<Fighter> bosses;
  // The open trial guarantees at least one boss here. The configured list has to rise by id,
  // because the first one taken must be the current boss, who gets the trial's wounds.
  for (auto& row : ConfigManager::Instance().GetList<UnionChallengeLevelConfig>())
    if (row->Id >= trial.Boss().Id) bosses.push_back(BossOf(*row, hero));
  bosses.front().wounds = trial.Wounds;
  // The bonus is added only after the bosses were built from the hero, and it depends on the
  // layers that are still active at this moment.
  float bonus = kBonusOfInspiration * float(trial.LayersAt(Time::UnixSeconds()));
  ApplyBonus(hero.attributes, BonusTypeEnum::Attack, bonus);
  // The chain leaves its wounds in the bosses, where WoundBosses reads them.
  auto record = ResolveChain(hero, bosses, kGuildFightRounds);

  Items found = WoundBosses(self, bosses, *record);
  // The coins are given for each fight, even one without any damage.
  found.push_back({Props::GuildCoin, kCoinsOfTrialFight});
  ListRewards(*record, found);
  Grant(player, found);
  Contribute(*self.guild, player.id, kPointsOfGuildFight);
  SendGuildReminders(player);
  return record;
});

Command getKillRewards("GetUnionChallengeRewardData", [](Player& player) {
  Contender self{player};
  // Only the copy is reversed, since the trial appends to its own log in order of time.
  auto newestFirst = self.trial.Log.Copy();
  std::ranges::reverse(newestFirst.Edit());
  return UnionChallengeRewordData{newestFirst, AsGuildRewards(self.KillRewardsDue())};
});

// Serves both kinds of reward. The counter is a reference into the player's share, so the caller
// must work out what is due before it moves on to the number reached.
Items ClaimTrialRewards(Player& player, const Items& due, int32_t& claimed, int32_t reached) {
  if (due.empty()) throw Refusal("There is nothing to claim");
  claimed = reached;
  Grant(player, due);
  SendGuildReminders(player);
  return due;
}

Command claimKillRewards("GetUnionChallengeReward", [](Player& player) {
  Contender self{player};
  Items due = self.KillRewardsDue();
  return ClaimTrialRewards(player, due, self.Share().ClaimedKills, self.trial.Kills);
});

Command getDamageTargets("GetUnionChallengeDamageRewardData", [](Player& player) {
  TrialShare share = Contender{player}.Share();
  std::vector<UnionChallengePersonlRewordData> targets;
  for (auto& row : ConfigManager::Instance().GetList<UnionChallengeAchConfig>()) {
    // The number of rows so far is the index of the new one. With two targets claimed, rows 0 and
    // 1 are marked.
    bool isClaimed = int32_t(targets.size()) < share.ClaimedTargets;
    targets.push_back({AsGuildRewards(ItemsOf(row->DamReward, row->DamRewardCount)), share.Damage,
                       row->DamageSum, isClaimed});
  }
  return targets;
});

Command claimDamageTargets("GetUnionChallengeDamageReward", [](Player& player) {
  Contender self{player};
  TrialShare& share = self.Share();
  return ClaimTrialRewards(player, share.TargetRewardsDue(), share.ClaimedTargets,
                           share.ReachedTargets());
});

}  // namespace
}  // namespace Sandbox
