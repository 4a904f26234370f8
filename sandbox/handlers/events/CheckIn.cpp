#include <algorithm>

#include "foundation/ConfigManager.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Limits.h"

// Each season has seven days of gifts, counted from the player's first visit in it. Those that
// begin late go on in the next season, whose own follow them.
namespace Sandbox {
namespace {

constexpr int32_t kCheckInDays = 7;

ScheduledActivity checkIn(Activity::CheckIn, ThisSeason, {.level = 6});

struct CheckInSheet {
  int64_t Season = 0, FirstDay = 0, LastClaimDay = 0;
  List<int32_t> Claimed = kEmpty;
  FIELDS(Season, FirstDay, LastClaimDay, Claimed)

  int32_t DayIndex() const {
    return int32_t(std::clamp<int64_t>(Today().number - FirstDay, 0, kCheckInDays - 1));
  }
  bool IsOver() const {
    return Season != ThisSeason().number && Today().number >= FirstDay + kCheckInDays;
  }
};

// After a wrong date, the sheet before it goes on.
CheckInSheet& RequireSheet(Player& player) {
  checkIn.Require(player);
  auto& sheet = player.Own<CheckInSheet>("CheckIn");
  if (!sheet.IsOver() && !LiesAhead(sheet.FirstDay)) return sheet;
  auto& earlier = player.Own<CheckInSheet>("EarlierCheckIn");
  if (earlier.FirstDay > 0 && !earlier.IsOver() && !LiesAhead(earlier.FirstDay)) {
    std::swap(sheet, earlier);
  } else if (sheet.IsOver()) {
    earlier = std::exchange(sheet, {.Season = ThisSeason().number, .FirstDay = Today().number});
  } else {
    sheet.FirstDay = Today().number - std::ssize(sheet.Claimed);
  }
  return sheet;
}

// The refusal is what takes the check-in out of the client's side panel.
Command get7thStatus("Get7thStatus", [](Player& player) {
  CheckInSheet& sheet = RequireSheet(player);
  if (sheet.Claimed.size() == size_t(kCheckInDays) && Today().number > sheet.LastClaimDay)
    throw Refusal("You have collected every check-in reward");
  std::string claimed = fmt::format("{}", fmt::join(sheet.Claimed, ","));
  return List<std::string>{claimed, std::to_string(sheet.DayIndex())};
});

Command get7thgetDay("Get7thgetDay", [](Player& player, int32_t day) {
  CheckInSheet& sheet = RequireSheet(player);
  if (day < 0 || day > sheet.DayIndex()) throw Refusal("This day hasn't come yet");
  if (std::ranges::count(sheet.Claimed, day) > 0) throw Refusal("This day has been claimed");
  sheet.Claimed.push_back(day);
  sheet.LastClaimDay = Today().number;
  auto row = ConfigManager::Instance().GetConfigByIndex<SevenLogConfig>(day);
  GrantAndShow(player, ItemsOf(row->Reward));
});

// The veteran has claimed the last day today.
Veteran veteransCheckIn([](Player& player) {
  CheckInSheet& sheet = RequireSheet(player);
  sheet.FirstDay -= kCheckInDays - 1;
  sheet.LastClaimDay = Today().number;
  for (int32_t day = 0; day < kCheckInDays; ++day) sheet.Claimed.push_back(day);
});

}  // namespace
}  // namespace Sandbox
