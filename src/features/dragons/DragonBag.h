#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/UIContext.h"

struct DragonDetail;
struct DragonGenieData;

namespace Dragons {

// The player's dragons, or an empty bag while a server has sent none.
const DragonGenieData& Bag();
// For UIView::ShowsOne: finds the dragon in the bag each time.
std::function<Ptr<DragonDetail>()> Finder(int64_t id);
// For red dots: whether honey can raise the deployed dragon or, once it is at its highest level,
// its partner.
bool SuggestsUpgrade(DragonDetail& dragon);
bool SuggestsAnyUpgrade();
// For red dots: the deployed dragon has no partner yet, and another dragon could be one.
bool SuggestsPartner();
// Tells analytics which dragon the player has chosen.
void LogDragonInfo(DragonDetail& dragon);

// Goes on once the player agrees to lose those that are another dragon's partner.
void AskBeforeLosing(UIView& dialog, const std::vector<int64_t>& ids, std::function<void()> goOn);
// Offers another place in the bag for its price. The question is the key of a text.
void AskToBuySlot(const std::string& question = "Common/slot_unlock");

}  // namespace Dragons
