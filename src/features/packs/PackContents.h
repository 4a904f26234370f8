#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Shared.h"

class Node;
class RewardList;
struct RechargeConfig;

// What the pack is worth, in percent of its price.
std::string PackWorthText(const RechargeConfig& row);
// Returns an empty text when the row has no such picture.
std::string PackPicture(const RechargeConfig& row, size_t index);

// Nothing is sold before the feature that it is for opens.
bool IsOfUse(std::string_view content);  // such as "10001:500"
bool IsPackOfUse(const RechargeConfig& row);
// Returns what the player may put into each slot of the pack.
std::vector<List<std::string>> PackOptions(const RechargeConfig& row);
// Whether the first pack on offer may open by itself. It may not once the hero wears a better piece
// than the one that it sells.
bool ShouldOfferFirstPack();

// Shows the pop-up with what a purchase has granted, under the text of that key.
void ShowPackRewards(const char* titleKey, const RewardList& granted);

enum class PackCellLook { Named, Nameless, Plain };

// Replaces the container's children with a cell for each text such as "10001:500".
void ShowPackContents(Node* container, const List<std::string>& texts, PackCellLook look);
