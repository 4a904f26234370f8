/*
 * Runs the tower climb, in which a fight and its reward are two separate commands. challengeTower
 * resolves the fight and stores a win, and confirmTowerWin then pays for it and moves the run on.
 * CurrentLevelId is the level to fight next in the current run, while MaxLevelId lies one past the
 * best level ever cleared. AdvanceRun hands out buff picks along the way, which must be used
 * before the next fight. quickPass jumps ahead from the first level, and the last two hooks serve
 * rivals and the ranking.
 */
#include <algorithm>

#include "foundation/config/Campaign.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/GlobalNumber.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/handlers/tower/TowerRun.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

// After the last level of the tower, the run's level is an id without a row.
namespace Sandbox {
namespace {

constexpr int32_t kLevelsForAPick = 6;

// A fight that has been won counts only when the client has played it to its end.
struct UnconfirmedWin {
  int32_t levelId = 0;  // 0 for none
  int64_t day = 0;
  FIELDS(levelId, day)
};

// There is room for one win per player, so a new fight overwrites an earlier one that wasn't
// confirmed.
UnconfirmedWin& UnconfirmedWinOf(Player& player) { return player.Own<UnconfirmedWin>("TowerWin"); }

DungeonInfoData ReportRun(Player& player) {
  MirrorTowerLevels(player);
  // The run is copied, so the countdown goes to the client and not into the stored run.
  DungeonInfoData run = TowerRunOf(player);
  run.Countdown = float(Today().SecondsLeft());
  return run;
}

// Returns the level that a quick pass would lead to now, if there is one.
Ptr<DungeonTowerConfig> QuickPassTarget(const DungeonInfoData& run) {
  // A quick pass exists only at the start of a run, and only for a player who has cleared
  // something before. After the jump CurrentLevelId is no longer the first level, so it can't be
  // taken twice.
  if (run.CurrentLevelId != kFirstTowerLevel || run.MaxLevelId == kFirstTowerLevel) return nullptr;
  // If MaxLevelId is 20 past the first level, the best cleared level is 19 past it, and that row's
  // ResetId names the target.
  auto& best = Lookup<DungeonTowerConfig>(run.MaxLevelId - 1);
  if (!best || best->ResetId <= kFirstTowerLevel) return nullptr;
  return Lookup<DungeonTowerConfig>(best->ResetId);
}

void AdvanceRun(DungeonInfoData& run, int32_t levelId) {
  // Every sixth level cleared brings a pick. Going from 5 to 6 levels past the first gives 6 / 6 -
  // 5 / 6 = 1, and a jump from the first level to 20 past it gives 3, so skipped levels count too.
  auto picksBelow = [](int32_t id) { return (id - kFirstTowerLevel) / kLevelsForAPick; };
  run.AdditionNum += picksBelow(levelId) - picksBelow(run.CurrentLevelId);
  run.CurrentLevelId = levelId;
}

// The first clear also brings the first-clear reward, and at a milestone its mop-up reward.
Items RewardsForClearing(const DungeonTowerConfig& level, const DungeonInfoData& run) {
  Items rewards = ItemsOf(level.RewardItem, level.ItemCount);
  // A level below MaxLevelId has been cleared before. Callers must therefore ask for the rewards
  // before they raise MaxLevelId, or the first clear would look like a repeat.
  if (level.Id < run.MaxLevelId) return rewards;
  auto add = [&](const Items& more) { rewards.insert(rewards.end(), more.begin(), more.end()); };
  add(ItemsOf(level.FirstRewardItem, level.FirstItemCount));
  if (std::ranges::count(GlobalTexts(GlobalSetting::TowerMilestones), std::to_string(level.Id)))
    add(ItemsOf(level.MopupRewardItem, level.MopupItemCount));
  return rewards;
}

Command getDungeonTowerData("GetDungeonTowerData", ReportRun);

Command challengeTower("ChallengeDungeonTowerBattleOnly", [](Player& player, int32_t levelId) {
  if (!HasLevelFor(player, Feature::Tower))
    throw Refusal(Sentence("Reach level {0}", UnlockLevelOf(Feature::Tower)));
  const DungeonInfoData& run = TowerRunOf(player);
  auto level = Lookup<DungeonTowerConfig>(levelId);
  if (!level || levelId != run.CurrentLevelId) throw Refusal("This is not your next level");
  // The quick pass comes before the check of the picks, because taking it can add more of them.
  if (QuickPassTarget(run)) throw Refusal("Take the quick pass first");
  if (run.AdditionSelectedNum < run.AdditionNum) throw Refusal("Choose your buffs first");

  Fighter hero = FighterOf(player), guard = MonsterOf(*level);
  for (auto& buff : run.Additions)
    ApplyBonus(hero.attributes, BonusTypeEnum(buff->AType), buff->Value * float(buff->Level));
  auto record = ResolveFight(hero, guard);
  CountProgress(player, TaskTypeEnum::DungeonTimes);
  // A lost fight stores 0, which also discards an older win. The day is kept for the confirmation,
  // which may come after midnight.
  UnconfirmedWinOf(player) = {record->IsWin ? levelId : 0, Today().number};
  // The rewards are only listed for display here. confirmTowerWin works them out again and grants
  // them.
  if (record->IsWin) ListRewards(*record, RewardsForClearing(*level, run));
  return record;
});

// A fight that began before midnight still pays and counts as a best level, but doesn't advance
// the new day's run.
Command confirmTowerWin("ChallengeDungeonTowerBattleWin", [](Player& player) {
  // The win is cleared as it is read, so confirming it twice pays once: the second call finds no
  // level and refuses.
  UnconfirmedWin win = std::exchange(UnconfirmedWinOf(player), {});
  auto level = Lookup<DungeonTowerConfig>(win.levelId);
  if (!level) throw Refusal("There is no victory to confirm");
  DungeonInfoData& run = TowerRunOf(player);
  // The grant has to come before MaxLevelId rises, since RewardsForClearing tells a first clear by
  // it.
  Grant(player, RewardsForClearing(*level, run));
  run.MaxLevelId = std::max(run.MaxLevelId, level->Id + 1);
  if (win.day == Today().number) AdvanceRun(run, level->Id + 1);
  MirrorTowerLevels(player);
  CountProgress(player, TaskTypeEnum::DungeonLevel);
});

Command quickPass("QuickChallengeDungeonTower", [](Player& player) {
  DungeonInfoData& run = TowerRunOf(player);
  auto target = QuickPassTarget(run);
  if (!target) throw Refusal("There are no levels to skip");
  // The mop-up reward of the target level stands for all the skipped levels, whose own rewards
  // aren't added up.
  Items rewards = ItemsOf(target->MopupRewardItem, target->MopupItemCount);
  AdvanceRun(run, target->Id);
  GrantAndShow(player, rewards);
  return ReportRun(player);
});

RivalShare rivalsTower([](Player& rival) {
  int32_t pastUnlock = LevelsPastUnlock(rival, Feature::Tower);
  if (pastUnlock < 0) return;
  // A rival 20 levels past the unlock gets 8 + 0.6 * 20 = 20 as the basis for the number of
  // cleared levels. The cap leaves a rival who has cleared the whole tower one past the last
  // level, as with players.
  int64_t cleared = MadeUpScore(rival, "tower", 8 + 0.6 * pastUnlock);
  auto levels = int64_t(ConfigManager::Instance().GetList<DungeonTowerConfig>().size());
  rival.data.DungeonTowerMaxId = kFirstTowerLevel + int32_t(std::min(cleared, levels));
});

// The rows name the best level that has been cleared.
Command towerRanking("DungeonTowerRanking", [](Player& player) {
  Ranking ranking(player, [](Player& climber) {
    // DungeonTowerMaxId lies one past the best cleared level, hence the - 1. Someone still at the
    // first level has cleared nothing and scores 0.
    int32_t reached = climber.data.DungeonTowerMaxId;
    return reached > kFirstTowerLevel ? reached - 1 : 0;
  });
  auto fillLevel = [](DungeonRankingUser& row, const Ranking::Place& place) {
    row.MaxLevelId = int32_t(place.score);
    row.Ranking = place.index + 1;
  };
  // Places count from 0 within the ranking and from 1 for the client.
  return DungeonRankingData{ranking.Rows<DungeonRankingUser>(3, fillLevel),
                            ranking.Rows<DungeonRankingUser>(50, fillLevel), ranking.own.index + 1};
});

}  // namespace
}  // namespace Sandbox
