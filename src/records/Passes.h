#pragma once

#include <string>
#include <vector>

#include "engine/base/Shared.h"
#include "foundation/config/Enums.h"
#include "foundation/config/Ids.h"

// The free gift of each day that a row of GameGlobalConfig names; none without the row.
List<std::string> DailyGiftOf(int32_t globalRow);

namespace Passes {

constexpr int32_t kSeasonPackType = 21;
constexpr int32_t kDailyGiftRow = 25;

// A gift for buying so many packs of the season pass.
struct PackGift {
  int32_t packs = 0;
  List<std::string> reward;
};
std::vector<PackGift> PackGifts();

// A ladder of rewards for star diamonds spent.
struct Ladder {
  int32_t type;
  Activity activity;
  int32_t giftRow;
  EBadgeIDEnum stepBadge, giftBadge;
};
constexpr Ladder kLadders[] = {
    {1, Activity::TopUpLadder, 23, EBadgeIDEnum::OpenServer_RECHARGE_MONEY_Finish,
     EBadgeIDEnum::RECHARGE_MONEY_REWARD},
    {2, Activity::DailyLadder, 24, EBadgeIDEnum::OpenServer_RECHARGE_DAY_Finish,
     EBadgeIDEnum::RECHARGE_DAY_REWARD}};

}  // namespace Passes
