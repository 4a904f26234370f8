/*
 * Runs the campaign, whose whole progress is one level id in GameData. A fight is resolved against
 * the row of that id, and a win pays the level's goods and raises the id by one. A chapter reward
 * counts as reached once the id has passed its level, and it stays waiting until the player claims
 * it. The ids of claimed rewards are kept apart, in the player's "Adventure" record, and the
 * reminder compares the two.
 */
#include <algorithm>

#include "foundation/config/Campaign.h"
#include "foundation/config/Ids.h"
#include "records/Battle.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/modes/Campaign.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/handlers/forge/Pieces.h"
#include "sandbox/world/Campaign.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

// The campaign's levels are fought in the order of their ids. After the last one the player's level
// is an id without a row.
namespace Sandbox {
namespace {

constexpr int32_t kFirstAdventureLevel = 10001;
constexpr int32_t kChapterRewardPoint = 60;  // the client's Adventure_Reward_Available
constexpr int32_t kVeteransAdventureLevel = 10058;

struct ChapterClaims {
  List<int32_t> claimed = kEmpty;  // ids of ChapterRewardConfig
  FIELDS(claimed)
};

// Gives a reference, so callers both read the progress and move it. It is 0 until startAdventure
// sets the first level.
int32_t& CurrentLevelId(Player& player) { return player.data.GameData->AdventureLevelId; }

List<int32_t>& ClaimedRewards(Player& player) {
  return player.Own<ChapterClaims>("Adventure").claimed;
}

const List<Ptr<ChapterRewardConfig>>& ChapterRewards() {
  return ConfigManager::Instance().GetList<ChapterRewardConfig>();
}

bool IsClaimed(Player& player, const ChapterRewardConfig& reward) {
  return std::ranges::count(ClaimedRewards(player), reward.Id) > 0;
}

// The current level is the one still to be beaten, so the comparison is strict. With 10005 as the
// current level, a reward for 10004 is reached and one for 10005 isn't.
bool IsReached(Player& player, const ChapterRewardConfig& reward) {
  return reward.LevelId < CurrentLevelId(player);
}

// Lights the dot if at least one reward is reached but unclaimed. It never puts the dot out.
void RemindOfChapterRewards(Player& player) {
  auto waits = [&](auto& reward) {
    return IsReached(player, *reward) && !IsClaimed(player, *reward);
  };
  if (std::ranges::any_of(ChapterRewards(), waits)) LightDots(player, {kChapterRewardPoint});
}

// Adds up the counts by item id, so an item that a row lists twice gets one entry with the sum.
template <class Row>
Map<int32_t, int32_t> RewardCountsOf(const Row& row) {
  Map<int32_t, int32_t> counts = kEmpty;
  for (auto& item : ItemsOf(row.RewardItem, row.ItemCount)) counts[item.Id] += int32_t(item.Count);
  return counts;
}

// The record only lists a chapter reward; the claim pays it.
void SettleVictory(Player& player, const AdventureLevelConfig& level, BattleData& record) {
  Grant(player, ItemsOf(level.RewardItem, level.ItemCount));
  record.Rewards = RewardCountsOf(level);
  // The level must rise before the reminder below, since IsReached would otherwise still find this
  // level's chapter reward out of reach.
  player.Push("AdventureLevel", ++CurrentLevelId(player));
  CountProgress(player, TaskTypeEnum::AdventureLevel);

  // Few rows need to match: a level without a chapter reward ends here, with ChapterRewards in the
  // record left untouched.
  auto reward = FirstWith(&ChapterRewardConfig::LevelId, level.Id, ChapterRewards());
  if (!reward) return;
  record.ChapterRewards = RewardCountsOf(*reward);
  if (reward->RewardEquip > 0) record.ChapterRewards[reward->RewardEquip] = 1;
  RemindOfChapterRewards(player);
}

// Zero stands for a campaign not yet begun, so a player who returns keeps his level. The reminder
// goes through After instead of running in the middle of the arrival.
Arrival startAdventure([](Player& player) {
  if (CurrentLevelId(player) == 0) CurrentLevelId(player) = kFirstAdventureLevel;
  player.server.After(0, [&player] { RemindOfChapterRewards(player); });
});

// The veteran has outgrown the next levels, and is three wins from a piece of equipment.
Veteran veteransAdventure([](Player& player) {
  // The level is set first because IsReached reads it in the loop. At 10058, the rewards of levels
  // up to 10057 are marked as claimed without being paid again.
  CurrentLevelId(player) = kVeteransAdventureLevel;
  for (auto& reward : ChapterRewards())
    if (IsReached(player, *reward)) ClaimedRewards(player).push_back(reward->Id);
});

RivalShare rivalsAdventure([](Player& rival) {
  CurrentLevelId(rival) = LastCampaignLevelFor(rival.data.GameData->Level);
});

// Once all levels are cleared no row is found, and the answer holds just the level id and the
// claim states, with a null monster and no rewards.
Command getAdventureLevelInfo("GetAdventureLevelInfo", [](Player& player) {
  AdventureLevelInfo info{CurrentLevelId(player), nullptr, kEmpty, kEmpty};
  for (auto& reward : ChapterRewards())
    info.RewardInfo.push_back(New<RewardInfoData>(reward->Id, IsClaimed(player, *reward)));
  auto& level = Lookup<AdventureLevelConfig>(info.LevelId);
  if (!level) return info;

  info.Rewards = RewardCountsOf(*level);
  info.MonsterAttribute = New<AttributeInfo>();
  AttributeInfo& monster = *info.MonsterAttribute;
  monster.Attack = level->Attack;
  monster.Hp = level->Hp;
  monster.Defense = level->Defense;
  monster.Speed = level->Speed;
  monster.BattleValue = level->Power;
  return info;
});

Command startAdventureBattle("StartAdventureBattle", [](Player& player) {
  int32_t unlockLevel = UnlockLevelOf(Feature::Campaign);
  if (player.data.GameData->Level < unlockLevel)
    throw Refusal(Sentence("Reach level {0}", unlockLevel));
  auto level = Lookup<AdventureLevelConfig>(CurrentLevelId(player));
  if (!level) throw Refusal("All levels cleared");

  Fighter hero = FighterOf(player), monster = MonsterOf(*level);
  auto record = ResolveFight(hero, monster);
  // Counts the attempt whether it is won or lost. A lost fight changes nothing else here, so the
  // player can try the same level again.
  CountProgress(player, TaskTypeEnum::AdventureEnterTimes);
  if (record->IsWin) SettleVictory(player, *level, *record);
  return record;
});

// The id comes from the client, so it may have no row. The claim is noted before anything is
// granted, and a second call with the same id is refused.
Command receiveAdventureReward("ReceiveAdventureReward", [](Player& player, int32_t id) {
  auto reward = Lookup<ChapterRewardConfig>(id);
  if (!reward || !IsReached(player, *reward)) throw Refusal("Clear the level first");
  if (IsClaimed(player, *reward)) throw Refusal("This reward has been claimed");
  ClaimedRewards(player).push_back(id);
  Items items = ItemsOf(reward->RewardItem, reward->ItemCount);
  Grant(player, items);
  // A piece of equipment goes through GrantPiece, not Grant. It joins the items only after Grant
  // has run, so it is shown in the answer without being granted twice.
  if (int32_t piece = reward->RewardEquip; piece > 0) {
    GrantPiece(player, piece);
    items.push_back({piece, 1});
  }
  return items;
});

}  // namespace
}  // namespace Sandbox
