#pragma once

#include <functional>
#include <string>

#include "engine/base/Shared.h"

struct RechargeConfig;

// The one way to spend star diamonds. It runs `purchase` once the player has agreed to the row's
// price, or at once if it is free or he has silenced the question about this row and name for
// today. The purchase sends the command; until that has ended, the button that called this takes no
// taps. A player with too few is told how many are missing.
void SpendStarDiamonds(const Ptr<RechargeConfig>& row, const std::string& name,
                       std::function<void()> purchase);

// The usual purchase, which sends "DragonCrystalPay".
void BuyPack(const Ptr<RechargeConfig>& row, std::function<void()> onBought = {});

std::string PackName(const RechargeConfig& row);
