#include "sandbox/handlers/passes/Tracks.h"

#include <algorithm>
#include <optional>

#include "foundation/config/Shop.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/mine/Treasures.h"
#include "sandbox/handlers/passes/Season.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Tables.h"

// Tracks: ladders of steps with a free lane of rewards, and one that star diamonds unlock. The
// season pass has two, and each fund and each supply is one.
namespace Sandbox {
namespace {

enum class Measure { PassLevel, DaysPlayed, Standing, MineLevel };
enum class Span { ForEver, Season, Week };

struct Track {
  int32_t type, rechargeId;  // of its rows of FundConfig
  EBadgeIDEnum badge;
  Span span;
  Measure measure;
  std::optional<TaskTypeEnum> movedBy = {};
};

using enum EBadgeIDEnum;
constexpr int32_t kLevelTrack = 5, kCheckInTrack = 6;
constexpr Track kTracks[] = {
    {1, 601, FUND_LEVEL, Span::ForEver, Measure::Standing, TaskTypeEnum::MainLevel},
    {2, 611, FUND_ADVENTURE, Span::ForEver, Measure::Standing, TaskTypeEnum::AdventureLevel},
    {3, 621, FUND_TREASURE, Span::ForEver, Measure::MineLevel, TaskTypeEnum::ExcavateTimes},
    {4, 631, FUND_DUNGEON, Span::ForEver, Measure::Standing, TaskTypeEnum::DungeonLevel},
    {7, 641, ActivityFund_JINSHENG, Span::ForEver, Measure::Standing, TaskTypeEnum::MainStage},
    {kLevelTrack, 801, WARORDER_REWARD, Span::Season, Measure::PassLevel},
    {kCheckInTrack, 821, WARORDER_CHECKIN, Span::Season, Measure::DaysPlayed},
    {8, 1701, Supply_Stone, Span::Week, Measure::DaysPlayed},
    {9, 1702, Supply_Dragon, Span::Week, Measure::DaysPlayed},
    {10, 1703, Supply_Minecaves, Span::Week, Measure::DaysPlayed},
    {11, 1704, Supply_Genie, Span::Week, Measure::DaysPlayed},
    {12, 1705, Supply_Fairy, Span::Week, Measure::DaysPlayed},
};

struct TrackRecord {
  int64_t Period = 0, LastDay = 0, DayBefore = 0;
  int32_t Days = 0;
  int32_t FreeClaimed = 0, BoughtClaimed = 0;  // steps, from the first
  bool IsBought = false;
  FIELDS(Period, LastDay, DayBefore, Days, FreeClaimed, BoughtClaimed, IsBought)
};

const Track& TrackOf(int32_t type, Span span) {
  for (auto& track : kTracks)
    if (track.type == type && track.span == span) return track;
  throw Refusal("No such track");
}

const Track& TrackSoldBy(const RechargeConfig& pack) {
  for (auto& track : kTracks)
    if (track.rechargeId == pack.Id) return track;
  throw Refusal("No such track");
}

Period RunOf(const Track& track) {
  if (track.span == Span::ForEver) return {0, 0, 0};
  return track.span == Span::Season ? ThisSeason() : ThisWeek();
}

Payout PayOutEndedTrack(Player& player, const Track& track, TrackRecord& ended) {
  Payout payout{.news = track.span == Span::Week ? "The week is over." : kSeasonIsOver};
  int32_t count =
      track.measure == Measure::PassLevel ? EndPassTasks(player, payout.unclaimed) : ended.Days;
  int32_t index = 0;
  for (auto& step : RowsWith(&FundConfig::Type, track.type)) {
    if (std::stoi(step->Value) > count) break;
    if (index >= ended.FreeClaimed) AddItems(payout.unclaimed, ItemsOf(step->BasicRewards));
    if (ended.IsBought && index >= ended.BoughtClaimed)
      AddItems(payout.unclaimed, ItemsOf(step->BuyRewards));
    ++index;
  }
  ended.FreeClaimed = std::max(ended.FreeClaimed, index);
  if (ended.IsBought) ended.BoughtClaimed = std::max(ended.BoughtClaimed, index);
  return payout;
}

// In the order of kTracks.
const auto trackRecords = [] {
  std::vector<PeriodRecord<TrackRecord>> records;
  for (auto& track : kTracks)
    records.emplace_back(
        "Track" + std::to_string(track.type), &TrackRecord::Period,
        [&track] { return RunOf(track); }, track.span == Span::Week ? "Supplies" : "Season Pass",
        [&track](Player& player, TrackRecord& ended) {
          return PayOutEndedTrack(player, track, ended);
        });
  return records;
}();

// Counts today as played.
TrackRecord& RecordOfTrack(Player& player, const Track& track) {
  TrackRecord& record = trackRecords[size_t(&track - kTracks)].Of(player);
  if (int64_t today = Today().number; today > record.LastDay || LiesAhead(record.LastDay)) {
    record.Days += today != record.DayBefore;  // not again after a wrong date
    record.DayBefore = std::exchange(record.LastDay, today);
  }
  return record;
}

int32_t CountOnTrack(Player& player, const Track& track) {
  switch (track.measure) {
    case Measure::PassLevel: return PassLevelOf(player);
    case Measure::DaysPlayed: return RecordOfTrack(player, track).Days;
    case Measure::MineLevel: return HasMine(player) ? MineOf(player).Level : 0;
    default: return ProgressOf(player, *track.movedBy);
  }
}

// A track as it stands for one player.
struct TrackRun {
  TrackRecord& record;
  int32_t count;
  std::vector<Ptr<FundConfig>> steps;
  int32_t freeOpen = 0;  // the number of steps that have been reached

  TrackRun(Player& player, const Track& track)
      : record(RecordOfTrack(player, track)),
        count(CountOnTrack(player, track)),
        steps(RowsWith(&FundConfig::Type, track.type)) {
    for (auto& step : steps) freeOpen += std::stoi(step->Value) <= count;
  }

  // The second lane stays locked until it is bought, or its rewards would beckon in vain.
  int32_t BoughtOpen() const { return record.IsBought ? freeOpen : 0; }
  bool IsDue() const {
    return record.FreeClaimed < freeOpen || record.BoughtClaimed < BoughtOpen();
  }

  template <class Step, class Lane>
  List<Ptr<Step>> Describe() const {
    List<Ptr<Step>> described = kEmpty;
    for (int32_t index = 0; index < std::ssize(steps); ++index) {
      auto free = New<Lane>(index < record.FreeClaimed, index >= freeOpen);
      auto bought = New<Lane>(index < record.BoughtClaimed, index >= BoughtOpen());
      described.push_back(New<Step>(steps[size_t(index)]->Id, free, bought));
    }
    return described;
  }
};

WarOrderData DescribeTrack(Player& player, const Track& track) {
  TrackRun run(player, track);
  return {run.Describe<WarOrderReward, PayRewardData>(), run.record.IsBought,
          int32_t(RunOf(track).SecondsLeft()), run.count};
}

FundData DescribeFund(Player& player, int32_t type) {
  TrackRun run(player, TrackOf(type, Span::ForEver));
  return {run.Describe<FundListData, FundRewardsData>(), run.record.IsBought};
}

void PayOutTrack(Player& player, const Track& track) {
  TrackRun run(player, track);
  if (!run.IsDue()) throw Refusal("Nothing to claim");
  Items goods;
  for (auto& next = run.record.FreeClaimed; next < run.freeOpen; ++next)
    AddItems(goods, ItemsOf(run.steps[size_t(next)]->BasicRewards));
  for (auto& next = run.record.BoughtClaimed; next < run.BoughtOpen(); ++next)
    AddItems(goods, ItemsOf(run.steps[size_t(next)]->BuyRewards));
  GrantAndShow(player, goods);
}

Command getLevelTrack("GetWarOrderData", [](Player& player) {
  return DescribeTrack(player, TrackOf(kLevelTrack, Span::Season));
});
Command getCheckInTrack("GetWarLoginData", [](Player& player) {
  return DescribeTrack(player, TrackOf(kCheckInTrack, Span::Season));
});
Command getSupplyTrack("GetWarFundData", [](Player& player, int32_t type) {
  return player.data.SupplyData[type] =
             New<WarOrderData>(DescribeTrack(player, TrackOf(type, Span::Week)));
});
Command getFund("GetFundData", DescribeFund);

Command claimLevelTrack("ReceiveWarOrderReward", [](Player& player) {
  PayOutTrack(player, TrackOf(kLevelTrack, Span::Season));
});
Command claimCheckInTrack("ReceiveWarLoginReward", [](Player& player) {
  PayOutTrack(player, TrackOf(kCheckInTrack, Span::Season));
});
Command claimSupplyTrack("ReceiveWarFundReward", [](Player& player, int32_t type) {
  PayOutTrack(player, TrackOf(type, Span::Week));
});
Command claimFund("ReceiveFund", [](Player& player, int32_t type) {
  PayOutTrack(player, TrackOf(type, Span::ForEver));
  return DescribeFund(player, type);
});

void RequireUnboughtTrack(PackPurchase& sale) {
  if (RecordOfTrack(sale.player, TrackSoldBy(sale.row)).IsBought)
    throw Refusal("This track is unlocked already");
}
void UnlockTrack(const PackPurchase& sale) {
  RecordOfTrack(sale.player, TrackSoldBy(sale.row)).IsBought = true;
  RemindOfRewards(sale.player);
}
PackStep trackPacks({PackType::Fund, PackType::TowerFund, PackType::SeasonPass, PackType::Supply},
                    {.check = RequireUnboughtTrack, .apply = UnlockTrack});

const auto trackReminders = [] {
  std::vector<Reminder> reminders;
  for (auto& track : kTracks)
    reminders.emplace_back(track.badge,
                           [&track](Player& player) { return TrackRun(player, track).IsDue(); });
  return reminders;
}();

Progressed moveFunds([](Player& player, TaskTypeEnum type, int64_t) {
  if (std::ranges::count(kTracks, type, &Track::movedBy) > 0) RemindOfRewards(player);
});

NewDay countDayOnTracks([](Player& player) {
  for (auto& track : kTracks) RecordOfTrack(player, track);
});

// The veteran has come on every other day of the season, and has bought no track.
Veteran walkTracks([](Player& player) {
  auto& checkIn = RecordOfTrack(player, TrackOf(kCheckInTrack, Span::Season));
  auto weeksBefore = int32_t(ThisWeek().number % kWeeksOfSeason);
  checkIn.Days = 1 + (weeksBefore * 7 + DayOfWeek() - 1) / 2;
  checkIn.FreeClaimed = checkIn.Days - 1;
  RecordOfTrack(player, TrackOf(kLevelTrack, Span::Season)).FreeClaimed = 12;
  RecordOfTrack(player, TrackOf(1, Span::ForEver)).FreeClaimed = 10;
});

}  // namespace

void EndLevelTrack(Player& player) { RecordOfTrack(player, TrackOf(kLevelTrack, Span::Season)); }

bool HasBoughtLevelTrack(Player& player) {
  return RecordOfTrack(player, TrackOf(kLevelTrack, Span::Season)).IsBought;
}

}  // namespace Sandbox
