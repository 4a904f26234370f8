#pragma once

#include <cstdint>
#include <string>

// The values of a shop's `LimitType`. The shop of the alliance war has two monthly kinds.
enum class LimitPeriod : int32_t { None, Day, Week, Month, AlsoMonth };

// Says how often goods can still be bought: "This week: 5 left", or "5 left" without a period.
std::string LimitText(LimitPeriod period, int32_t left);
