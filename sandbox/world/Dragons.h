#pragma once

#include <cstdint>

#include "engine/base/Shared.h"

struct DragonDetail;
struct DragonGenieData;

// The dragons of players and rivals, and how they grow.
namespace Sandbox {

class Player;

// Makes an empty bag for a character that has none yet.
DragonGenieData& DragonBagOf(Player& player);
// Refuses when so many more dragons don't fit into the bag.
void RequireBagRoom(Player& player, int64_t count = 1);

// A dragon of level 1 without an id, whose bonuses and entries are drawn by chance.
Ptr<DragonDetail> MakeDragon(int32_t configId);
// These change the record and push nothing.
void PutIntoBag(Player& player, const Ptr<DragonDetail>& dragon);  // gives it an id
void SetBagSize(DragonGenieData& bag, int32_t size);
void SetDragonLevel(DragonDetail& dragon, int32_t level);
void AddDragonStars(DragonDetail& dragon, int32_t count);

}  // namespace Sandbox
