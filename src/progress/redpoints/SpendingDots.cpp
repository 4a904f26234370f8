#include "progress/redpoints/SpendingDots.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <vector>

#include "engine/base/Calendar.h"
#include "engine/base/Preferences.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"

namespace {

constexpr int32_t kWeek = 7;

struct Purse {
  RedPointConst point;
  int32_t item;
  Feature feature;
  int32_t days = kWeek;    // between two reminders; one, once the dearest goods can be paid
  bool isSavedUp = false;  // until the dearest goods can be paid
  std::optional<int64_t> price = {};  // of what isn't in a store's table, or 0 for its free goods
};

constexpr Purse kPurses[] = {
    {RedPointConst::Union_StoreCoins, Props::GuildCoin, Feature::Guild},
    {RedPointConst::DragonKingdom_Market, Props::DragonScale, Feature::Guild},
    {.point = RedPointConst::DragonKingdom_Hatch,
     .item = Props::EggShell,
     .feature = Feature::Guild,
     .price = 100},
    {RedPointConst::AllianceWarStore, Props::WarMedal, Feature::Guild},
    {RedPointConst::Fuben_TopBattle_Store_Goods, Props::PeakCoin, Feature::PeakArena},
    {.point = RedPointConst::Fuben_TopBattle_Store_Free,
     .item = Props::PeakCoin,
     .feature = Feature::PeakArena,
     .price = 0},
    {RedPointConst::Territory_Fairy_Gift, Props::Bouquet, Feature::Goddesses, 1},
    {RedPointConst::Shop_Store, Props::Gems, Feature::Shop, kWeek, true},
};

const Purse* FindPurse(RedPointConst point) {
  auto purse = std::ranges::find(kPurses, point, &Purse::point);
  return purse == std::end(kPurses) ? nullptr : purse;
}

// Counted from a Monday.
int32_t Today() {
  constexpr int64_t kDaysAfterMonday = 3;  // 1970-01-01 was a Thursday
  return int32_t(Calendar::Now().Days() + kDaysAfterMonday);
}

std::string KeyOf(RedPointConst point) {
  return Player().RoleId + "_SpendingDot_" + std::to_string(int32_t(point));
}

bool HasCalled(RedPointConst point, int32_t days) {
  return Preferences::GetInt(KeyOf(point)) / days == Today() / days;
}

struct Prices {
  int64_t lowest = 0, highest = 0;
};

// An item that isn't a store's currency is given away one by one.
Prices PricesFor(const Purse& purse) {
  if (purse.price) return {*purse.price, *purse.price};
  std::vector<int64_t> prices;
  auto look = [&](auto& rows) {
    for (auto& row : rows)
      if (row->BuyCostId == purse.item && row->BuyCostCount > 0)
        prices.push_back(row->BuyCostCount);
  };
  look(ConfigManager::Instance().GetList<ShopConfig>());
  look(ConfigManager::Instance().GetList<BlackMarketShopConfig>());
  if (prices.empty()) return {1, 1};
  auto [lowest, highest] = std::ranges::minmax(prices);
  return {lowest, highest};
}

bool CanVisit(const Purse& purse) {
  return DataManager::Instance().IsUnlock(purse.feature) &&
         (purse.feature != Feature::Guild || !Player().UnionId.empty());
}

// Lights the dots. The screens to which they lead put them out.
class SpendingLogic : public RedPointLogicBase {
  void Init() override {
    for (auto& purse : kPurses) {
      SetRedPointNum(purse.point, SpendingDots::IsDue(purse.point));
    }
  }
  void InitEvents() override {
    for (auto& purse : kPurses) {
      AddPropsEvent(purse.item, Recount());
      AddUnlockEvent(purse.feature, Recount());
    }
    AddGlobalEvent(GameEventDef::EVENT_UNION_JOIN_SUCCESS, Recount());
    AddGlobalEvent(GameEventDef::EVENT_UNION_EXIST, Recount());
  }
};

RED_POINTS(SpendingLogic)

}  // namespace

bool SpendingDots::IsDue(RedPointConst point) {
  const Purse* purse = FindPurse(point);
  if (!purse) return false;
  auto [lowest, highest] = PricesFor(*purse);
  int64_t count = Player().GetPropsCount(purse->item);
  int32_t days = count >= highest && !purse->isSavedUp ? 1 : purse->days;
  if (HasCalled(point, days)) return false;
  return CanVisit(*purse) && count >= (purse->isSavedUp ? highest : lowest);
}

bool SpendingDots::IsResting(RedPointConst point) { return HasCalled(point, kWeek); }

void SpendingDots::RestForAWeek(RedPointConst point) { Preferences::SetInt(KeyOf(point), Today()); }

bool SpendingDots::Take(RedPointConst point) {
  if (!IsDue(point)) return false;
  RestForAWeek(point);
  RedPointSystem::Instance().SetRedPointNum(point, 0);
  return true;
}
