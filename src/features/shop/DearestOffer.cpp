#include "features/shop/DearestOffer.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Preferences.h"
#include "features/shop/UnionStoreShelf.h"
#include "progress/redpoints/SpendingDots.h"
#include "records/CountLeft.h"
#include "records/Player.h"

std::vector<Ptr<UnionDailyShop>> AfterPurchase(std::vector<Ptr<UnionDailyShop>> shown,
                                               const Ptr<UnionDailyShop>& bought, int64_t count) {
  auto found = std::ranges::find(shown, bought);
  if (found == shown.end() || !bought->IsLimited()) return shown;
  *found = New<UnionDailyShop>(*bought);
  (*found)->LimitCount = CountLeft(bought->LimitCount, int32_t(count));
  return shown;
}

void DearestOffer::Follow(RedPointConst point) {
  isDue = SpendingDots::Take(point);
  key = Player().RoleId + "_DearestGoods_" + std::to_string(int32_t(point));
}

void DearestOffer::PutForward(std::vector<Ptr<UnionDailyShop>>& goods) {
  chosen = isDue ? FindDearest(goods) : nullptr;
  if (chosen) Preferences::SetInt(key, chosen->ConfigId);
  auto isFirst = [first = Preferences::GetInt(key)](const Ptr<UnionDailyShop>& each) {
    return each->ConfigId == first && !each->IsSoldOut();
  };
  auto place = std::ranges::find_if(goods, isFirst);
  if (place != goods.end()) std::rotate(goods.begin(), place, place + 1);
}

void DearestOffer::HideDot() {
  isDue = false;
  chosen = nullptr;
}

Ptr<UnionDailyShop> DearestOffer::FindDearest(const std::vector<Ptr<UnionDailyShop>>& goods) {
  Ptr<UnionDailyShop> dearest;
  for (auto& each : goods) {
    int64_t owned = Player().GetPropsCount(each->BuyCostId);
    bool canBuy = each->BuyCostCount > 0 && each->BuyCostCount <= owned &&
                  UnionStore::checkIfUnlock(*each) && !each->IsSoldOut();
    if (canBuy && (!dearest || each->BuyCostCount > dearest->BuyCostCount)) dearest = each;
  }
  return dearest;
}
