#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Calendar.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Purchases.h"

namespace Sandbox {

// Whether a stored day of the past lies more than a day ahead, because the clock was wrong when it
// was stored. It then counts as none: what waits for its end would wait for years.
inline bool LiesAhead(int64_t day) { return day > Today().number + 1; }

// For what was bought for some days. When `end` lies further ahead than `mostDays`, either the
// clock was ahead at the purchase, or the present date is wrong. So the term starts anew today, and
// the old end waits in `laterEnd` until it can be true.
inline void CorrectTerm(int64_t& end, int64_t& laterEnd, int64_t days, int64_t mostDays) {
  int64_t today = Today().number;
  if (laterEnd <= today + mostDays) end = std::max(end, std::exchange(laterEnd, 0));
  if (end > today + mostDays) {
    laterEnd = std::max(end, laterEnd);
    end = today + days;
  }
  if (end <= today) laterEnd = 0;
}

// For what is paid once a day. Returns false if it has been paid for that day.
inline bool MarkPaid(int64_t& paidDay, int64_t day) {
  if (paidDay >= day && !LiesAhead(paidDay)) return false;
  paidDay = day;
  return true;
}

// Whether a stored number is that of the period. Some runs have no number but their start.
inline bool IsNumberOf(const Period& period, int64_t stored) {
  if (period.number == period.start) return IsSameStart(stored, period.start);
  return stored == period.number;
}

template <class Record>
struct EndedRecords {
  struct Ended {
    Record Data;
    int64_t FirstDay = 0;  // 0 in saves of earlier releases
    FIELDS(Data, FirstDay)
  };
  std::vector<Ended> Latest;
  int64_t FirstDay = 0;  // of the period in progress
  FIELDS(Latest, FirstDay)
};

// Replaces a saved record of a period, whose number is in the field `stamp`, by that of a new one.
// A wrong date or a flight over the date line ends a period too early. When it comes back, its
// record goes on in place of `fresh`. So whatever is paid at the end must be marked in the record.
template <class Record>
void BeginPeriod(Server& server, const std::string& name, int64_t Record::* stamp,
                 const Period& period, Record fresh) {
  constexpr size_t kMostKept = 2;  // the wrong date may have seen a border, too
  auto& record = server.Shared<Record>(name);
  auto& [ended, firstDay] = server.Shared<EndedRecords<Record>>("Ended" + name);
  if (record.*stamp != 0) ended.push_back({record, firstDay});
  firstDay = Calendar::Local(period.start).Days();
  // Weeks get other numbers when the server's opening is moved.
  auto earlier = std::ranges::find_if(ended, [&](auto& each) {
    return IsNumberOf(period, each.Data.*stamp) &&
           (each.FirstDay == firstDay || each.FirstDay == 0);
  });
  record = earlier == ended.end() ? fresh : earlier->Data;
  record.*stamp = period.number;
  if (earlier != ended.end()) ended.erase(earlier);
  if (ended.size() > kMostKept) ended.erase(ended.begin());
}

// What belongs to a PeriodRecord beside its data.
struct PeriodSales {
  int64_t Period = 0;
  PackCounts Packs;
  bool IsPrizePaid = false;
  FIELDS(Period, Packs, IsPrizePaid)
};

// A player's record of a period: a day, a week, a season or the run of an event. It starts afresh
// with the next period, after what the player had earned and not taken has been sent by mail:
//
//   PeriodRecord<BossDay> bossDays("WorldBoss", &BossDay::Day, Today, "World Boss", PayOutBossDay);
//   ++bossDays.Of(player).Fights;
//
// `stamp` is the field that holds the period's number. `payOut` gets the ended record, marks in it
// what it pays, and mustn't call `Of`. `packs` are sold anew in each period.
template <class Record>
class PeriodRecord {
 public:
  using PayOut = std::function<Payout(Player&, Record& ended)>;

  PeriodRecord(std::string name, int64_t Record::* stamp, std::function<Period()> period,
               std::string title = "", PayOut payOut = {}, std::vector<PackType> packs = {})
      : name(std::move(name)),
        stamp(stamp),
        period(std::move(period)),
        title(std::move(title)),
        payOut(std::move(payOut)),
        packs(std::move(packs)) {
    NewDay([self = *this](Player& player) { self.Of(player); });
  }

  Record& Of(Player& player) const {
    Record& record = Stored(player);
    Period current = period();
    if (!IsNumberOf(current, record.*stamp)) {
      if (record.*stamp != 0 && payOut) PayOutEnded(player, record);
      Begin(player, current);
    }
    record.*stamp = current.number;
    return record;
  }
  // The record as it is, even if its period has ended.
  Record& Stored(Player& player) const { return player.Own<Record>(name); }

 private:
  PeriodSales& SalesOf(Player& player) const { return player.Own<PeriodSales>(name + "Sales"); }

  // A prize for a place is paid once, also if the period goes on afterwards.
  void PayOutEnded(Player& player, Record& record) const {
    Payout payout = payOut(player, record);
    bool& isPrizePaid = SalesOf(player).IsPrizePaid;
    if (isPrizePaid) payout.prizes.clear();
    isPrizePaid |= !payout.prizes.empty();
    MailPayout(player, title, payout);
  }

  void Begin(Player& player, const Period& current) const {
    PeriodSales& sales = SalesOf(player);
    sales.Period = Stored(player).*stamp;
    sales.Packs = TakePackCounts(player, packs);
    BeginPeriod(player.server, name + "Sales " + player.id, &PeriodSales::Period, current, {});
    RestorePackCounts(player, sales.Packs);
    BeginPeriod(player.server, name + " " + player.id, stamp, current, Record());
  }

  std::string name;
  int64_t Record::* stamp;
  std::function<Period()> period;
  std::string title;
  PayOut payOut;
  std::vector<PackType> packs;
};

// Counts one use of a quota, such as a day's videos, or refuses when none is left.
inline void UseQuota(int32_t& used, int32_t quota, const char* refusal) {
  if (used >= quota) throw Refusal(refusal);
  ++used;
}

}  // namespace Sandbox
