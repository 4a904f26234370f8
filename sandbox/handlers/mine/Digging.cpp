#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Random.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/TreasureMine.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/mine/Shaft.h"
#include "sandbox/handlers/mine/Treasures.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/SeededChance.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

using DigResult = TreasureData::TreasureExcavatorResult;

constexpr int32_t kHammersADay = 50, kRewardsInACrystal = 3;
constexpr float kTreasureInEarth = 0.35f;

// Earth holds the first of the cave's rewards, and other rock any of them.
AssertUpdate DrawCaveReward(const TreasureMapConfig& cave, int32_t block) {
  size_t place = block == Shaft::kEarth ? 0 : Utils::DrawByWeight(1, cave.CollectionPro).at(0);
  return {cave.Reward[place],
          cave.RewardNum[place] * (block >= Shaft::kCrystal ? kRewardsInACrystal : 1)};
}

void BreakBlock(Player& player, Cell cell, DigResult& result) {
  auto& mine = MineOf(player);
  int32_t block = mine.TreasureMap[cell.y][cell.x]->Id;
  int32_t hammers = Lookup<TreasureExcavateConfig>(block)->CostHammer;
  Pay(player, {{Props::Hammer, hammers}});
  CountProgress(player, TaskTypeEnum::ShovelTimes, hammers);
  CountProgress(player, TaskTypeEnum::ExcavateTimes);

  // What a dig brings goes with its number, whatever else the player has done in between.
  SeededChance chance(fmt::format("dig {} of {}", ProgressOf(player, TaskTypeEnum::ExcavateTimes),
                                  player.data.Name));
  result.AddLienCount += Shaft::Break(mine.TreasureMap, cell);
  bool holdsTreasure =
      block == Shaft::kChest || (block == Shaft::kEarth && Random::Value() < kTreasureInEarth);
  if (holdsTreasure && FindTreasure(player)) return;
  auto reward = DrawCaveReward(*Lookup<TreasureMapConfig>(mine.MapType), block);
  Grant(player, {reward});
  result.Assets.push_back(New<AssertUpdate>(reward));
}

// Breaks the given cell, and then the best ones while the hammers last.
DigResult DigMine(Player& player, Cell first, int32_t times) {
  RequireMine(player);
  auto& mine = MineOf(player);
  if (mine.HasTemp()) throw Refusal("Keep or discard the treasure first");
  if (!Shaft::CanDig(mine.TreasureMap, first)) throw Refusal("This block can't be dug");

  DigResult result;
  result.Status = Shaft::kEmptyLand;
  result.X = first.x;
  result.Y = first.y;
  BreakBlock(player, first, result);
  for (int32_t dug = 1; dug < times && player.Count(Props::Hammer) > 0; ++dug)
    BreakBlock(player, Shaft::ChooseCell(mine.TreasureMap), result);
  // The card's full number counts, even if the hammers ran out.
  mine.AddExp(times);
  result.Treasure = mine.Temp;
  result.MapIncrement = mine.TreasureMap;
  return result;
}

Command digByHand("Excavator",
                  [](Player& player, int32_t x, int32_t y) { return DigMine(player, {x, y}, 1); });

Command digAnywhere("AutoExcavator", [](Player& player) {
  auto& data = player.data;
  bool isUnlocked = HasUnlocked(player, Feature::AutoDigging);
  if (!isUnlocked && !data.GotLifelongCard) throw Refusal("Automatic digging isn't open yet");
  return DigMine(player, Shaft::ChooseCell(MineOf(player).TreasureMap),
                 TreasureData::DigsAtOnce(data.LifelongCardLevel));
});

Command selectCave("SelectTreasureMap", [](Player& player, int32_t id) {
  auto& cave = Lookup<TreasureMapConfig>(id);
  if (!cave || MineOf(player).Level < cave->UnlockLevel) throw Refusal("This cave isn't open yet");
  MineOf(player).MapType = id;
});

void GrantDailyHammers(Player& player) {
  if (HasMine(player)) Grant(player, {{Props::Hammer, kHammersADay}});
}
NewDay dailyHammers(GrantDailyHammers);

Unlocked openMine(Feature::Mine, [](Player& player) {
  GrantDailyHammers(player);
  UpdatePower(player);
});

}  // namespace
}  // namespace Sandbox
