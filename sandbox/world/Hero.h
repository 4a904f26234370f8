#pragma once

#include <functional>

#include "records/Common.h"

enum class BonusTypeEnum : int32_t;

namespace Sandbox {

class Player;

// Adds what a feature gives to the hero: flat values, rates, and the four bonuses, which multiply
// the flat sums of all features. It also runs for rivals, who may lack the feature's records.
//   PowerShare circle([](Player& player, AttributeInfo& hero) { hero.AttackBonus += 0.05f; });
struct PowerShare {
  explicit PowerShare(std::function<void(Player&, AttributeInfo&)> add);
};

// For tables that name an attribute by its index, which is its AttributeIconConfig id less 10001.
void AddAttribute(AttributeInfo& hero, int32_t index, double value);
// That index for one of the six resistances, as pieces and magic circles number them from 0.
int32_t AttributeOfResistance(int32_t tertiaryIndex);
// Adds a bonus of a table's type. One to a flat attribute is a fraction of it.
void AddBonus(AttributeInfo& hero, BonusTypeEnum type, float value);

// Computes what a player or a rival fights with: the level's values, every share, and the power.
AttributeInfo AttributesOf(Player& player);
// Stores and pushes them. Call it after changing anything that a share reads.
void UpdatePower(Player& player);
int64_t PowerOf(Player& player);  // as last stored

// Every level from the one that opens the gifted talents brings pages for them.
int64_t TalentPagesUpTo(int32_t level);
// Raises the level as far as the experience and the rank's cap allow, and tells the client.
// Experience beyond the cap is kept for the next rank.
void AddExp(Player& player, int64_t exp);
// For made-up characters: sets the level, with the experience, rank and forge level that go with
// it.
void PlaceAtLevel(Player& player, int32_t level);

}  // namespace Sandbox
