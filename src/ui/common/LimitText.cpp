/*
 * Puts the number of purchases left into words. The overload for goods turns their LimitType into
 * a LimitPeriod and passes it on; a number without a period of its own gets the text that names
 * none.
 */
#include "ui/common/LimitText.h"

#include "foundation/utils/Localize.h"
#include "records/guild/Guild.h"

std::string LimitText(LimitPeriod period, int32_t left) {
  switch (period) {
    case LimitPeriod::Day: return Localize("Common/left_today", left);
    case LimitPeriod::Week: return Localize("Common/left_this_week", left);
    case LimitPeriod::Month:
    case LimitPeriod::AlsoMonth: return Localize("Common/left_this_month", left);
    default: return Localize("Common/left", left);
  }
}

std::string LimitText(const UnionDailyShop& goods) {
  return goods.IsLimited() ? LimitText(LimitPeriod(goods.LimitType), goods.LimitCount) : "";
}
