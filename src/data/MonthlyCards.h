#pragma once

#include <cstdint>

struct GamePlayerData;

// When the monthly cards end, in Unix seconds. The player's state only has the seconds that were
// left when it came.
struct MonthlyCardEnds {
  int64_t first = 0, second = 0;
};

const MonthlyCardEnds& EndsOfMonthlyCards();
void StoreMonthlyCardEnds(const GamePlayerData& arrived);
void StoreFirstMonthlyCardEnd(int64_t secondsLeft);
