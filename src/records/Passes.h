#pragma once

#include <string>
#include <vector>

#include "engine/base/Shared.h"
#include "foundation/config/Enums.h"
#include "foundation/config/Ids.h"

// The free gift of each day that a setting names; none without its row.
List<std::string> DailyGiftOf(GlobalSetting setting);

namespace Passes {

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
  GlobalSetting gift;
  EBadgeIDEnum stepBadge, giftBadge;
};
constexpr Ladder kLadders[] = {
    {1, Activity::TopUpLadder, GlobalSetting::TopUpLadderGift,
     EBadgeIDEnum::OpenServer_RECHARGE_MONEY_Finish, EBadgeIDEnum::RECHARGE_MONEY_REWARD},
    {2, Activity::DailyLadder, GlobalSetting::DailyLadderGift,
     EBadgeIDEnum::OpenServer_RECHARGE_DAY_Finish, EBadgeIDEnum::RECHARGE_DAY_REWARD}};

}  // namespace Passes
