#pragma once

#include <string>

struct DragonDetail;
struct DragonGenieData;

namespace Dragons {

// The player's dragons, or an empty bag while a server has sent none.
const DragonGenieData& Bag();
// For red dots: whether honey can raise the deployed dragon or, once it is at its highest level,
// its partner.
bool SuggestsUpgrade(DragonDetail& dragon);
bool SuggestsAnyUpgrade();
// For red dots: the deployed dragon has no partner yet, and another dragon could be one.
bool SuggestsPartner();
// Tells analytics which dragon the player has chosen.
void LogDragonInfo(DragonDetail& dragon);

// Offers another place in the bag for its price. The question is the key of a text.
void AskToBuySlot(const std::string& question = "Common/slot_unlock");

}  // namespace Dragons
