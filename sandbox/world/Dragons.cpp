/*
 * Makes dragons, lets them grow and keeps them in the player's bag. A new dragon gets its bonuses
 * and entries by chance, then its level, and an id only when it enters the bag. Levels and stars
 * change the three bonuses step by step, while skill values, entry values and prices are worked
 * out afresh from the level and the stars, so each change of those has to end with new prices.
 */
#include "sandbox/world/Dragons.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"

namespace Sandbox {
namespace {

constexpr int32_t kOffersBeforeTheWish = 3;
constexpr size_t kMostDragonEntries = 4;

// An id is never used twice, because a late request may still name a dragon that has gone.
struct DragonIds {
  int32_t Last = 0;
  FIELDS(Last)
};

// Keeps sums of fractions from drifting.
float RoundFraction(float value) { return std::round(value * 10000) / 10000; }

void AddToBonuses(DragonDetail& dragon, float gain) {
  for (float* bonus : {&dragon.AttackBonus, &dragon.HpBonus, &dragon.DefenseBonus})
    *bonus = RoundFraction(*bonus + gain);
}

// The quality, from 1 to 3, picks the column. The value is computed from the level and not added
// up, so at 0.015 a level an entry of level 4 has 0.06. A level above the row's maximum is cut to
// it.
void SetEntryLevel(GenieBonus& bonus, int32_t level) {
  auto& row = *Lookup<DragonAttributeEntryConfig>(bonus.Id);
  const float perLevel[] = {row.Quality1, row.Quality2, row.Quality3};
  bonus.Level = std::min(level, row.MaxLevel);
  bonus.Value = RoundFraction(perLevel[bonus.Quality - 1] * float(bonus.Level));
}

// Draws only among the entries that the dragon lacks, so none appears twice. At least one must be
// lacking.
void AddEntry(DragonDetail& dragon) {
  std::vector<int32_t> lacking;
  for (auto& row : ConfigManager::Instance().GetList<DragonAttributeEntryConfig>())
    if (!FirstWith(&GenieBonus::Id, row->Id, dragon.OtherBonus)) lacking.push_back(row->Id);
  auto bonus = New<GenieBonus>();
  bonus->Id = lacking.at(size_t(Random::Range(0, int32_t(lacking.size()))));
  bonus->Quality = int32_t(Utils::DrawByWeight(1, dragon.Rules()->EntryQualityWeights).at(0)) + 1;
  SetEntryLevel(*bonus, 1);
  dragon.OtherBonus.push_back(bonus);
}

// Every second star brings a new entry while there is room; the others raise the lowest one.
void ImproveEntries(DragonDetail& dragon) {
  // `Star` must already be the new one. With one entry at star 0, stars 2, 4 and 6 add the second
  // to the fourth, stars 1, 3 and 5 raise one, and from star 7 on each star raises one.
  auto& entries = dragon.OtherBonus;
  if (entries.empty() || (dragon.Star % 2 == 0 && entries.size() < kMostDragonEntries))
    return AddEntry(dragon);
  auto& lowest = *std::ranges::min_element(entries, {}, [](auto& entry) { return entry->Level; });
  SetEntryLevel(*lowest, lowest->Level + 1);
}

// A reset returns all the honey that the levels took, and a sale adds the dragon's own worth.
void UpdateDragonPrices(DragonDetail& dragon) {
  auto rules = dragon.Rules();
  // The price of the step from this level to the next. A dragon of level 4 has thus taken the
  // prices of levels 1, 2 and 3.
  auto costAt = [&](int32_t level) {
    return rules->UpgradePropsCount + rules->GetUpgradePropsCount(level);
  };
  dragon.UpgradePropsId = rules->UpgradePropsId;
  // At the highest level there is no next step, so the price of the last one stays.
  dragon.UpgradePropsCount = costAt(std::min(dragon.Level, dragon.GetConfig()->MaxLevel - 1));
  dragon.ResetTotalCount = 0;
  for (int32_t level = 1; level < dragon.Level; ++level) dragon.ResetTotalCount += costAt(level);
  dragon.SellTotalCount = rules->SellPropsCount * (1 + dragon.Star) + dragon.ResetTotalCount;
  dragon.SellAssets = {{rules->UpgradePropsId, dragon.SellTotalCount}};
}

}  // namespace

DragonGenieData& DragonBagOf(Player& player) {
  auto& bag = player.data.DragonData;
  if (bag) return *bag;
  bag = New<DragonGenieData>();
  bag->WishMaxTime = kOffersBeforeTheWish;
  auto& tables = ConfigManager::Instance();
  // The rows are numbered by slot and begin with the first one that has to be bought. If that is
  // 21, a new bag has 20 slots.
  SetBagSize(*bag, tables.GetConfigByIndex<DragonBagSlotLevelConfig>(0)->Id - 1);
  for (auto& row : tables.GetList<DragonBondConfig>()) {
    List<BoolItem> ready(std::vector<BoolItem>(row->DragonIds.size()));
    bag->DragonBonds.push_back(New<DragonBond>(row->Id, row->DragonIds.Copy(), ready,
                                               row->BonusType.Copy(), row->BonusValue.Copy()));
  }
  return *bag;
}

// A bag may become exactly full: with 18 of 20 slots taken, two more dragons pass and three are
// refused.
void RequireBagRoom(Player& player, int64_t count) {
  auto& bag = DragonBagOf(player);
  if (int64_t(bag.Dragons.size()) + count > bag.BagSize->Size)
    throw Refusal("The dragon bag is full");
}

Ptr<DragonDetail> MakeDragon(int32_t configId) {
  auto dragon = New<DragonDetail>();
  dragon->ConfigId = configId;
  auto rules = dragon->Rules();
  if (!rules) throw Refusal("No such dragon");
  // Each bonus is drawn on its own, from 85% to 115% of the initial one, to three decimals. An
  // initial 0.2 gives 0.17 to 0.23.
  for (float* bonus : {&dragon->AttackBonus, &dragon->HpBonus, &dragon->DefenseBonus})
    *bonus = std::round(rules->AttributeBonusInit * Random::Range(850.f, 1150.f)) / 1000;
  dragon->BuyCostPropsId = rules->BuyPropsId;
  dragon->BuyCostCount = rules->BuyPropsCount;
  for (int32_t i = 0; i < rules->Count; ++i) AddEntry(*dragon);
  // With the level at 1 beforehand, the call below adds nothing to the bonuses and only fills in
  // the skill and the prices.
  dragon->Level = 1;
  SetDragonLevel(*dragon, 1);
  return dragon;
}

void PutIntoBag(Player& player, const Ptr<DragonDetail>& dragon) {
  dragon->Id = std::to_string(++player.Own<DragonIds>("DragonIds").Last);
  DragonBagOf(player).Add(dragon);
}

// The row of the next slot tells what that slot costs. Without such a row the size stands alone,
// with no price.
void SetBagSize(DragonGenieData& bag, int32_t size) {
  bag.BagSize = New<DragonBagSize>(size);
  for (auto& row : ConfigManager::Instance().GetList<DragonBagSlotLevelConfig>())
    if (row->Id == size + 1)
      bag.BagSize = New<DragonBagSize>(size, row->CostPropId, row->CostPropCount);
}

void SetDragonLevel(DragonDetail& dragon, int32_t level) {
  auto& kind = *dragon.GetConfig();
  level = std::clamp(level, 1, kind.MaxLevel);
  // Adds only the difference, so it needs the old level and must run before the assignment. At
  // 0.01 a level, going from 5 back to 1 takes 0.04 off again.
  AddToBonuses(dragon, dragon.Rules()->AttributeBonusLevelAdd * float(level - dragon.Level));
  dragon.Level = level;
  // Counts the thresholds reached: with 1, 10 and 20, a dragon of level 12 has skill level 2 and
  // so one step above the initial value.
  dragon.SkillLevel = int32_t(
      std::ranges::count_if(kind.SkillLevels, [level](int32_t needed) { return needed <= level; }));
  float steps = float(dragon.SkillLevel - 1);
  dragon.SkillValue = RoundFraction(kind.SkillAttackInit + kind.SkillAttackAdd * steps);
  dragon.SkillValue2 = RoundFraction(kind.SkillAttackInit2 + kind.SkillAttackAdd2 * steps);
  UpdateDragonPrices(dragon);
}

void AddDragonStars(DragonDetail& dragon, int32_t count) {
  // Stars beyond the last one are dropped without an error.
  for (; count > 0 && dragon.NextStar(); --count) {
    // The gain is looked up by the old star, but `ImproveEntries` goes by the new one, so the
    // increment belongs between them.
    AddToBonuses(dragon, dragon.Rules()->GetAttributeBonusStarAdd(dragon.Star, 1));
    ++dragon.Star;
    ImproveEntries(dragon);
  }
  UpdateDragonPrices(dragon);
}

}  // namespace Sandbox
