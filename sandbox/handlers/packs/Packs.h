#pragma once

#include "engine/base/Shared.h"

struct AlreadyPurchasedItemData;
struct RechargeConfig;

namespace Sandbox {

class Player;

// Nothing is offered before the shop has opened.
bool IsShopOpen(Player& player);

// What the player chose at today's last purchase of a selectable pack; none for any other.
List<Ptr<AlreadyPurchasedItemData>> ChosenItemsOf(Player& player, const RechargeConfig& row);

// For a promotion. It does nothing when the player has had an offer today.
void OfferUpgradePack(Player& player);

}  // namespace Sandbox
