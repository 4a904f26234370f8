/*
 * Raises monster cards with fragments and adds their bonuses, and those of their collections, to
 * the player's power. A card is stored under its id as text, with its level and its bonus already
 * worked out, so both are set together in SetCardLevel. Collection levels are kept apart from the
 * cards and must be updated when a card rises, before the power is counted. DropCardFragments
 * supplies the fragments, and RemindOfCards lights a dot for each card type that has something to
 * upgrade.
 */
#include <algorithm>

#include "foundation/config/Companions.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/MonsterCards.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/monstermanual/Fragments.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Rivals.h"

// The monster manual: its cards, their collections, and where the fragments come from.
namespace Sandbox {
namespace {

constexpr int32_t kMonsterCardsPoint = 1991, kCollectionCardsPoint = 1992;

// Makes the manual on first use, so callers needn't test for null.
MonsterCardsAllData& ManualOf(Player& player) {
  auto& manual = player.data.MonsterCardData;
  if (!manual) manual = New<MonsterCardsAllData>(player.id);
  return *manual;
}

Ptr<MonsterCardDetail> SetCardLevel(Player& player, const CardConfig& row, int32_t level) {
  // The base alone holds for level 1: a base of 10 and a step of 4 give 10 + 4 * 2 = 18 at level
  // 3.
  int32_t bonus = row.BaseAttribute + row.AddAttribute * (level - 1);
  auto card = New<MonsterCardDetail>(row.Id, level, int32_t(row.BonusType), bonus);
  ManualOf(player).MonsterCards[std::to_string(row.Id)] = card;
  return card;
}

void RemindOfCards(Player& player) {
  std::vector<int32_t> points;
  if (MonsterCardsAllData::CanUpgradeAny(player.data, CardType::Monster))
    points.push_back(kMonsterCardsPoint);
  if (MonsterCardsAllData::CanUpgradeAny(player.data, CardType::Collection))
    points.push_back(kCollectionCardsPoint);
  LightDots(player, points);
}

Arrival openManual([](Player& player) {
  auto& manual = ManualOf(player);
  manual.Collections = kEmpty;  // the tables may have changed
  for (auto& [id, card] : manual.MonsterCards) manual.UpdateCollectionsOf(card->ConfigId);
  player.server.After(0, [&player] { RemindOfCards(player); });
});

Command upgradeMonsterCard("UpgradeMonsterCard", [](Player& player, int32_t id) {
  auto& row = Lookup<CardConfig>(id);
  if (!row) throw Refusal("No such card");
  auto fragments = MonsterCardsAllData::GetFragments(player.data, id);
  if (!fragments) throw Refusal("This card can't rise any further");
  Pay(player, {{row->FragmentId, fragments->needed}});
  // The card comes first, then its collections, then the power, since cardsPower reads the other
  // two.
  auto card = SetCardLevel(player, *row, ManualOf(player).GetMonsterLevel(id) + 1);
  ManualOf(player).UpdateCollectionsOf(id);
  UpdatePower(player);
  return card;
});

PowerShare cardsPower([](Player& player, AttributeInfo& hero) {
  auto& manual = MonsterCardsAllData::Of(player.data);
  for (auto& [id, card] : manual.MonsterCards)
    AddAttribute(hero, card->BonusType, card->BonusValue);
  for (auto& row : ConfigManager::Instance().GetList<CardCollectionConfig>())
    AddBonus(hero, row->PermanentBonusType,
             MonsterCardsAllData::BonusAtLevel(*row, manual.GetCollectionLevel(row->Id)));
});

// The veteran can unlock and raise cards of both types, and lacks one of the second collection.
Veteran veteransCards([](Player& player) {
  constexpr struct {
    int32_t level, fragments;
  } kOwned[] = {{5, 7}, {4, 9}, {4, 3}, {10, 0}, {3, 4}, {3, 8}, {2, 1}, {2, 5}, {1, 3}, {2, 0},
                {1, 1}, {0, 1}, {1, 2}, {0, 0},  {0, 2}, {2, 7}, {0, 1}, {2, 6}, {3, 4}, {3, 1},
                {1, 2}, {2, 3}, {0, 2}, {1, 0},  {0, 1}, {0, 0}, {0, 0}, {0, 1}, {0, 0}};
  size_t place = 0;
  for (auto& row : ConfigManager::Instance().GetList<CardConfig>()) {
    // The table has 29 pairs and starts over with the 30th card. Level 0 gives no card but still
    // sets the fragments, and a 0 there overwrites what was held.
    auto [level, fragments] = kOwned[place++ % std::size(kOwned)];
    if (level > 0) SetCardLevel(player, *row, level);
    player.data.GameData->Asserts[row->FragmentId] = fragments;
  }
});

RivalShare rivalsCards([](Player& rival) {
  for (auto& row : ConfigManager::Instance().GetList<CardConfig>()) {
    // At level 65 a rival has cards of quality 1 at level 6, of quality 2 at 3 and of quality 3 at
    // 2, unless MaxLevel is lower. Below ten times the quality the result is 0 and the card is
    // missing.
    int32_t level = std::min(rival.data.GameData->Level / (10 * row->Quality), row->MaxLevel);
    if (level > 0) SetCardLevel(rival, *row, level);
  }
});

}  // namespace

// The higher a card's quality, the rarer its fragments. A card at its top level drops none.
void DropCardFragments(Player& player, int64_t count) {
  std::vector<int32_t> items;
  List<float> weights;
  for (auto& row : ConfigManager::Instance().GetList<CardConfig>()) {
    if (!MonsterCardsAllData::GetFragments(player.data, row->Id)) continue;
    items.push_back(row->FragmentId);
    // Quality 4 weighs 0.25 against 1 for quality 1. Both lists grow together, so a drawn place in
    // `weights` also finds the item.
    weights.push_back(1 / float(row->Quality));
  }
  // A single card is drawn and gets the whole count.
  for (size_t place : Utils::DrawByWeight(1, weights))
    DropOnBattlefield(player, {items[place], count});
  RemindOfCards(player);
}

}  // namespace Sandbox
