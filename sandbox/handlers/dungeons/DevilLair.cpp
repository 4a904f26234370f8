/*
 * Runs the lair's fights and sweeps, both governed by DungeonChallengeId, the last level that was
 * cleared. A win moves it on by one level and grants that level's first rewards. A sweep repeats
 * this same level without a fight, within the daily count kept by DungeonTriesOf.
 */
#include <algorithm>

#include "foundation/config/Campaign.h"
#include "foundation/config/Props.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/handlers/dungeons/DailyTries.h"
#include "sandbox/handlers/goddesses/Favour.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rewards.h"

namespace Sandbox {
namespace {

constexpr int32_t kFirstLairLevel = 10001;

Veteran clearLairLevels([](Player& player) { player.data.GameData->DungeonChallengeId = 10006; });

Command challengeLair("StartResDungeonChallenge", [](Player& player, int32_t levelId) {
  GameData& game = *player.data.GameData;
  auto level = Lookup<EggDungeonConfig>(levelId);
  // Before the first win the id can be 0, and the larger number is 10001. After 10006 only 10007
  // is accepted, so no level is skipped or won twice.
  if (!level || levelId != std::max(kFirstLairLevel, game.DungeonChallengeId + 1))
    throw Refusal("This is not your next level");
  if (game.Level < level->UnlockLevel) throw Refusal("Your level is too low");

  Fighter hero = FighterOf(player), devil = MonsterOf(*level);
  auto record = ResolveFight(hero, devil);
  // A lost fight changes nothing, so the same level can be tried again.
  if (!record->IsWin) return record;
  Items rewards = ItemsOf(level->FstProps, level->FstPropsCount);
  ListRewards(*record, rewards);
  Grant(player, rewards);
  game.DungeonChallengeId = levelId;
  player.Push("ResDungeonChallenge", levelId);
  CountProgress(player, TaskTypeEnum::ResDungeonLevel);
  return record;
});

Command sweepLair("SweepResDungeon", [](Player& player, int32_t levelId) {
  auto level = Lookup<EggDungeonConfig>(levelId);
  if (!level || levelId != player.data.GameData->DungeonChallengeId)
    throw Refusal("Only your best level can be swept");
  int32_t& sweeps = DungeonTriesOf(player).ResDungeonSweepTimes;
  if (sweeps >= player.data.ResDungeonMaxTimes) throw Refusal("No sweeps are left today");
  // The day's first sweep is free. The price is taken before the count goes up, so the second
  // sweep costs SweepPrice(1).
  if (sweeps > 0) Pay(player, {{Props::Gems, level->SweepPrice(sweeps)}});
  ++sweeps;
  Items rewards = {{level->Props, level->PropsCount}};
  auto blessing = int64_t(TalentOfGoddesses(player, GoddessTalent::SweepDrumsticks));
  if (blessing > 0) rewards.push_back({Props::Stamina, blessing});
  Grant(player, rewards);
  return rewards;
});

}  // namespace
}  // namespace Sandbox
