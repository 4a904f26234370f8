#pragma once

#include <vector>

#include "engine/base/Shared.h"
#include "progress/RedPointConst.h"

struct UnionDailyShop;

// Puts goods that a store shows already into their old order, so that none moves under the finger.
// New ones follow them.
void KeepPlaces(std::vector<Ptr<UnionDailyShop>>& goods,
                const std::vector<Ptr<UnionDailyShop>>& shown);
// Returns what a store shows after a purchase, until its new rows come.
std::vector<Ptr<UnionDailyShop>> AfterPurchase(std::vector<Ptr<UnionDailyShop>> shown,
                                               const Ptr<UnionDailyShop>& bought, int64_t count);

// Once a week a dot leads to a store, and within it to the dearest goods that the player can pay.
class DearestOffer {
 public:
  void Follow(RedPointConst point);
  // If the dot was due, moves those goods to the front.
  void PutForward(std::vector<Ptr<UnionDailyShop>>& goods);
  bool Is(const Ptr<UnionDailyShop>& goods) const { return goods && goods == chosen; }

 private:
  bool isDue = false;
  Ptr<UnionDailyShop> chosen;
};
