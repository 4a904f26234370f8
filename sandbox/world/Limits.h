#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Mail.h"

namespace Sandbox {

// Whether a stored day of the past lies more than a day ahead, because the clock was wrong when it
// was stored. It then counts as none: what waits for its end would wait for years.
inline bool LiesAhead(int64_t day) { return day > Today().number + 1; }

// For what is paid once a day. Returns false if it has been paid for that day.
inline bool MarkPaid(int64_t& paidDay, int64_t day) {
  if (paidDay >= day && !LiesAhead(paidDay)) return false;
  paidDay = day;
  return true;
}

// Starts a record afresh unless its `stamp` holds the number of the present day, week or season.
template <class Record>
Record& RenewedFor(int64_t period, Record& record, int64_t Record::* stamp) {
  if (record.*stamp != period) {
    record = Record();
    record.*stamp = period;
  }
  return record;
}

// A player's record of a period: a day, a week, a season or the run of an event. It starts afresh
// with the next period, after what the player had earned and not taken has been sent by mail:
//
//   PeriodRecord<BossDay> bossDays("WorldBoss", &BossDay::Day, Today, "World Boss", PayOutBossDay);
//   ++bossDays.Of(player).Fights;
//
// `stamp` is the field that holds the period's number. `payOut` gets the ended record, and mustn't
// call `Of`.
template <class Record>
class PeriodRecord {
 public:
  using PayOut = std::function<Payout(Player&, Record& ended)>;

  PeriodRecord(std::string name, int64_t Record::* stamp, std::function<Period()> period,
               std::string title, PayOut payOut)
      : name(std::move(name)),
        stamp(stamp),
        period(std::move(period)),
        title(std::move(title)),
        payOut(std::move(payOut)) {
    NewDay([self = *this](Player& player) { self.Of(player); });
  }

  Record& Of(Player& player) const {
    Record& record = Stored(player);
    int64_t current = period().number;
    if (record.*stamp != 0 && record.*stamp != current)
      MailPayout(player, title, payOut(player, record));
    return RenewedFor(current, record, stamp);
  }
  // The record as it is, even if its period has ended.
  Record& Stored(Player& player) const { return player.Own<Record>(name); }

 private:
  std::string name;
  int64_t Record::* stamp;
  std::function<Period()> period;
  std::string title;
  PayOut payOut;
};

// Counts one use of a quota, such as a day's videos, or refuses when none is left.
inline void UseQuota(int32_t& used, int32_t quota, const char* refusal) {
  if (used >= quota) throw Refusal(refusal);
  ++used;
}

}  // namespace Sandbox
