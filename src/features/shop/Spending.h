#pragma once

#include <functional>
#include <string>

#include "engine/base/Shared.h"

struct RechargeConfig;

// What happens when the player has too few star diamonds.
enum class Shortfall { ShowNotice, DoNothing };

// The one way to spend star diamonds. It runs `purchase` once the player has agreed to the row's
// price, or at once after "don't ask again". The purchase sends the command; until that has ended,
// the button that called this takes no taps.
void SpendStarDiamonds(const Ptr<RechargeConfig>& row, const std::string& name,
                       std::function<void()> purchase, Shortfall shortfall = Shortfall::ShowNotice);

// The usual purchase: sends "DragonCrystalPay", for a free pack without asking.
void BuyPack(const Ptr<RechargeConfig>& row, std::function<void()> onBought = {},
             Shortfall shortfall = Shortfall::ShowNotice);

std::string PackName(const RechargeConfig& row);
