#pragma once

#include <cstdint>
#include <string>

struct UnionDailyShop;

// The values of a shop's `LimitType`. The shop of the alliance war has two monthly kinds.
enum class LimitPeriod : int32_t { None, Day, Week, Month, AlsoMonth };

// Says how often goods can still be bought: "This week: 5 left", or "5 left" without a period.
std::string LimitText(LimitPeriod period, int32_t left);
// Empty for goods without a limit.
std::string LimitText(const UnionDailyShop& goods);
