#pragma once

#include <string>
#include <vector>

#include "engine/base/Shared.h"
#include "progress/RedPointConst.h"
#include "records/guild/Guild.h"

// Returns what a store shows after a purchase, until its new rows come.
std::vector<Ptr<UnionDailyShop>> AfterPurchase(std::vector<Ptr<UnionDailyShop>> shown,
                                               const Ptr<UnionDailyShop>& bought, int64_t count);

// Once a week a dot leads to a store, and within it to the dearest goods that the player can pay.
// Those stay in front until the next time, or all others would soon move below a quick finger.
class DearestOffer {
 public:
  void Follow(RedPointConst point);
  void PutForward(std::vector<Ptr<UnionDailyShop>>& goods);
  bool HasDot(const Ptr<UnionDailyShop>& goods) const { return goods && goods == chosen; }
  // For when the player has bought something.
  void HideDot();

 private:
  static Ptr<UnionDailyShop> FindDearest(const std::vector<Ptr<UnionDailyShop>>& goods);

  std::string key;  // of the device's preferences
  bool isDue = false;
  Ptr<UnionDailyShop> chosen;
};
