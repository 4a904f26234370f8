/*
 * Turns the seconds left in an arriving state into fixed Unix times, which stay right however long
 * ago that state came.
 */
#include "data/MonthlyCards.h"

#include "engine/base/Time.h"
#include "foundation/Lasting.h"
#include "records/Player.h"

namespace {

MonthlyCardEnds cardEnds;
const Lasting lastingCardEnds{cardEnds};

}  // namespace

const MonthlyCardEnds& EndsOfMonthlyCards() { return cardEnds; }

void StoreMonthlyCardEnds(const GamePlayerData& arrived) {
  int64_t now = Time::UnixSeconds();
  // At 1000, with 60 and 20 seconds left, the ends become 1060 and 1020.
  cardEnds = {now + arrived.MonthlyCardEndTime, now + arrived.MonthlyXinCardEndTime};
}

void StoreFirstMonthlyCardEnd(int64_t secondsLeft) {
  cardEnds.first = Time::UnixSeconds() + secondsLeft;
}
