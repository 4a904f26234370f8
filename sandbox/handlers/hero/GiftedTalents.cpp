/*
 * Turns talent pages into levels of a tiered tree and the tree into attributes of the hero.
 * Players raise one talent at a time by command, while GrowTree fills a whole tree for veterans
 * and rivals. Both go through RaiseGifted, which keeps the level of the talent and the pages spent
 * on its tier in step. A reset pays those pages back, so the spent counts must match what was
 * paid.
 */
#include "records/growth/GiftedTalents.h"

#include "foundation/config/Companions.h"
#include "foundation/config/Props.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rivals.h"

// The spent count of a tier is the number of pages that went into it.
namespace Sandbox {
namespace {

// Replaces a tree that is already there. References taken before still mean the old one.
RoleGiftedData& ClearTree(Player& player) {
  player.data.GiftedData = New<RoleGiftedData>(kEmpty, kEmpty);
  return *player.data.GiftedData;
}

Ptr<GiftedDetail> RaiseGifted(RoleGiftedData& tree, const GiftedConfig& row) {
  int32_t spent = tree.CostCount[row.GiftedLevel] += row.UpgradeCost;
  auto raised = New<GiftedDetail>(row.Id, tree.GetGiftedLevel(row.Id) + 1, spent);
  tree.AllGifted[row.Id] = raised;
  return raised;
}

// Spreads the pages over each tier's talents, until the next tier opens.
void GrowTree(Player& player, int64_t pages) {
  RoleGiftedData& tree = ClearTree(player);
  // Each pass raises a talent by one level at most, which spreads the pages evenly, and the loop
  // ends after a pass that spent nothing. With 5 pages and two open talents at 2 each, the first
  // pass leaves 1 and the second ends it. Without pages it doesn't start.
  for (int64_t before = 0; pages != before;) {
    before = pages;
    for (auto& row : ConfigManager::Instance().GetList<GiftedConfig>()) {
      if (pages < row->UpgradeCost || !tree.IsAtFrontier(*row)) continue;
      pages -= row->UpgradeCost;
      RaiseGifted(tree, *row);
    }
  }
}

Arrival startTree([](Player& player) {
  // The commands below use the tree without checking for null, so each player needs one on
  // arrival.
  if (!player.data.GiftedData) ClearTree(player);
});

Command upgradeGifted("UpgradeGifted", [](Player& player, int32_t id) {
  RoleGiftedData& tree = *player.data.GiftedData;
  auto row = Lookup<GiftedConfig>(id);
  if (!row) throw Refusal("There is no such talent");
  if (!tree.IsTierOpen(row->GiftedLevel, row->NeedNum))
    throw Refusal("Strengthen the talents before this one first");
  if (tree.GetGiftedLevel(id) >= row->MaxLevel) throw Refusal("It can't be raised further");
  // The limit covers the tier as a whole. At 28 of 30 pages a cost of 2 still fits, at 29 it is
  // refused.
  if (tree.GetLevelCostNum(row->GiftedLevel) + row->UpgradeCost > row->CostMax)
    throw Refusal("This tier is full");
  Pay(player, {{Props::TalentPage, row->UpgradeCost}});
  auto raised = RaiseGifted(tree, *row);
  UpdatePower(player);
  CountProgress(player, TaskTypeEnum::GiftedUpgradeTime);
  return raised;
});

Command resetAllGifted("ResetAllGifted", [](Player& player) {
  int64_t pages = 0;
  for (auto& [tier, spent] : player.data.GiftedData->CostCount) pages += spent;
  if (pages == 0) throw Refusal("There is nothing to reset");
  // If this throws, the tree is still whole. The pages were summed up before, as clearing the tree
  // loses the counts.
  Pay(player, {RoleGiftedData::GetResetCost()});
  ClearTree(player);
  Grant(player, {{Props::TalentPage, pages}});
  UpdatePower(player);
});

PowerShare treesPower([](Player& player, AttributeInfo& hero) {
  if (!player.data.GiftedData) return;
  auto sums = player.data.GiftedData->GetCardsBonusTypeSumValues();
  for (auto& [type, value] : sums)
    if (type < BonusTypeEnum::Strength) AddAttribute(hero, int32_t(type), value);
  auto [attack, life, defence, speed] = RoleGiftedData::GetDerivedBonuses(sums);
  hero.AttackBonus += attack;
  hero.HpBonus += life;
  hero.DefenseBonus += defence;
  hero.SpeedBonus += speed;
});

Veteran veteransTree([](Player& player) { GrowTree(player, 37); });
RivalShare rivalsTree([](Player& rival) {
  GrowTree(rival, TalentPagesUpTo(rival.data.GameData->Level) / 2);
});

}  // namespace
}  // namespace Sandbox
