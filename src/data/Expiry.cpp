/*
 * Ends on the client what runs out with time: gift packs, cards, daily counts, the forge's upgrade
 * and several countdowns. The functions named for a second have to be called once a second, as
 * they subtract one each time; others compare an end with the clock. For the change of day,
 * FollowServersDay compares snapshots of the used counts to learn what the server has already
 * begun anew, and BeginDay clears the rest. These two share usedToday and begunByServer.
 */
#include "data/Expiry.h"

#include <algorithm>
#include <concepts>
#include <utility>
#include <vector>

#include "data/Editing.h"
#include "data/MonthlyCards.h"
#include "data/StateChanges.h"
#include "engine/base/Time.h"
#include "foundation/Lasting.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "records/Offers.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/growth/Dragon.h"
#include "records/growth/Goddess.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "records/growth/TalentTheater.h"
#include "records/guild/GuildBoss.h"

namespace {

using Data = GamePlayerData;

// Calls `visit` with each count and each mark that holds for one day, and with the field by which
// its change is announced. Records that are asked for by their pages needn't be here.
void VisitDailyCounts(auto visit) {
  // Passes references into the player's state, so a visitor can also reset the counts. Records
  // that are absent are skipped. Several counts may come with the same field, and both whole
  // numbers and bools occur, so a visitor has to accept either.
  Data& player = EditPlayer();
  visit(&Data::BossTodayCount, player.BossTodayCount);
  visit(&Data::SpecialMonsterDailyCount, player.SpecialMonsterDailyCount);
  if (auto& rank = player.UpgradeTask) visit(&Data::UpgradeTask, rank->IsSalaryGet);
  if (auto& today = player.DailyData) {
    if (auto& dungeons = today->DungeonDailyData) {
      visit(&Data::DailyData, dungeons->ResDungeonSweepTimes);
      visit(&Data::DailyData, dungeons->DamageDungeonTimes);
    }
    if (auto& bay = today->ResCollDailyData) {
      visit(&Data::DailyData, bay->AdRefreshTime);
      visit(&Data::DailyData, bay->CollectFatigue);
    }
  }

  // Draws by video
  if (auto& runes = player.SymbolData) visit(&Symbol::SymbolData::AdGetTimes, runes->AdGetTimes);
  if (auto& talents = player.Talent) visit(&Data::TalentAdTimes, talents->AdGetTimes);
  if (auto& dragons = player.DragonData) visit(&Data::DragonAdTimes, dragons->AdRefreshTimes);

  // Claims of the shop
  for (bool* isClaimed :
       {&player.MonthlyDailyReward, &player.MonthlyXinDailyReward, &player.LifelongDailyReward})
    visit(&Data::LifelongDailyReward, *isClaimed);
  if (auto& cards = player.WeeklyCardData)
    for (bool* isClaimed :
         {&cards->DailyFreeReward, &cards->GenieCardDailyReward, &cards->DragonCardDailyReward})
      visit(&Data::WeeklyCardData, *isClaimed);
  if (auto& gifts = player.DailyRechargePack) {
    visit(&Data::DailyRechargePack, gifts->DailyFreeReward);
    for (auto& [id, isBought] : gifts->DailyGiftPack) visit(&Data::DailyRechargePack, isBought);
  }
}

constexpr int64_t kTicketSeconds = 7200;  // from one ticket of the theater to the next

struct UsedField {
  FieldId field;
  // Whether it is a bool mark and not a number. FollowServersDay leaves the two alone for
  // different times.
  bool isClaim;
  bool operator==(const UsedField&) const = default;
};

std::vector<UsedField> UsedToday() {
  std::vector<UsedField> fields;
  // Takes the value by copy on purpose: with a reference, decltype would be bool& and no mark
  // would count as a claim.
  VisitDailyCounts([&](FieldId field, auto used) {
    if (used != 0) fields.push_back({field, std::same_as<decltype(used), bool>});
  });
  return fields;
}

// What the server has begun anew by itself, and how long the client then leaves that alone.
struct BegunField {
  FieldId field;
  int64_t end;  // Unix seconds
};

// The snapshot of the last FollowServersDay or BeginDay, against which the next one is compared.
std::vector<UsedField> usedToday;
std::vector<BegunField> begunByServer;
const Lasting lasting{usedToday, begunByServer};

bool IsBegunByServer(FieldId field) {
  return std::ranges::any_of(begunByServer, [&](auto& begun) {
    // The end is checked here too, since an entry that has run out stays in the list until the
    // next FollowServersDay.
    return begun.field == field && Time::UnixSeconds() < begun.end;
  });
}

}  // namespace

void Expiry::RemoveEndingGiftPacks() {
  constexpr int64_t kLastSeconds = 3;
  auto& packs = EditPlayer().GiftPacks;
  if (packs.empty()) return;
  // Packs go while they still have up to 3 seconds left, not only at zero.
  std::erase_if(packs.Edit(),
                [](const Ptr<LimitGiftPack>& pack) { return pack->GetNewTime() <= kLastSeconds; });
}

void Expiry::RemoveEndedUpgradePacks() {
  auto& packs = EditPlayer().UpgradeLimitGiftPacks;
  // The ids are collected first, because erasing from the map inside the loop over it could
  // invalidate the iteration.
  std::vector<int32_t> ended;
  for (auto& [id, pack] : packs) {
    auto& row = Lookup<RechargeConfig>(pack->RechargeId);
    // A pack also goes if its recharge row is missing or has a BuyNum of 0. The test for the row
    // has to come before BuyNum is read.
    if (pack->EndTime <= Time::UnixSeconds() || !row || row->BuyNum == 0) ended.push_back(id);
  }
  for (int32_t id : ended) packs.erase(id);
}

void Expiry::RemoveSpentUpgradePacks() { Offers::RemoveSpentUpgradePacks(EditPlayer()); }

bool Expiry::EndMonthlyCards() {
  auto& player = EditPlayer();
  auto& ends = EndsOfMonthlyCards();
  bool hasEnded = false;
  auto endIfDue = [&](int64_t& secondsLeft, int64_t end) {
    // Below 1 the card isn't running, so it isn't reported as ended again. Otherwise the end
    // decides and not the seconds left, which this function doesn't count down.
    if (secondsLeft < 1 || Time::UnixSeconds() < end) return;
    secondsLeft = 0;
    hasEnded = true;
  };
  endIfDue(player.MonthlyCardEndTime, ends.first);
  endIfDue(player.MonthlyXinCardEndTime, ends.second);
  return hasEnded;
}

void Expiry::FollowServersDay() {
  // A promotion or a new card also brings a claim anew, but hardly just before midnight.
  constexpr int64_t kDay = 86'400, kMostSecondsAhead = 120;
  if (!EditState().ServerData) {
    // Without this, the next role's unused counts would look like a reset by the server.
    usedToday.clear();
    begunByServer.clear();
    return;
  }
  int64_t now = Time::UnixSeconds();
  std::erase_if(begunByServer, [now](auto& begun) { return begun.end <= now; });
  // UsedToday runs before the exchange, which stores the new snapshot and returns the previous
  // one.
  auto usedBefore = std::exchange(usedToday, UsedToday());
  // Something used before and unused now was begun anew by the server. Counts that share a field
  // and a kind are judged together: if two were used and only one drops to 0, nothing is noted. A
  // claim is left alone for 120 seconds, a number for a day.
  for (auto& used : usedBefore)
    if (std::ranges::count(usedToday, used) == 0)
      begunByServer.push_back({used.field, now + (used.isClaim ? kMostSecondsAhead : kDay)});
}

void Expiry::BeginDay() {
  if (!EditState().ServerData) return;
  std::vector<FieldId> changed;
  VisitDailyCounts([&](FieldId field, auto& used) {
    // What the server has begun anew may have been used again since. If it cleared a count just
    // before midnight and the player then used one try, that 1 belongs to the new day and has to
    // stay.
    if (used == 0 || IsBegunByServer(field)) return;
    used = 0;
    changed.push_back(field);
  });
  // Taken anew after the reset, so that the next FollowServersDay doesn't take these zeros for the
  // server's doing.
  usedToday = UsedToday();
  AnnounceChanges(changed);
}

bool Expiry::EndForgeUpgrade() {
  int64_t end = Player().GetBuildingDeviceUpgradeEnd();
  // An end of 0 means that no upgrade is running.
  if (end == 0 || Time::UnixSeconds() < end) return false;
  EditPlayer().EndBuildingDeviceUpgrade();
  AnnounceChanges({&GamePlayerData::AssistanceTime, &GameData::BuildingDeviceLevel});
  return true;
}

bool Expiry::PassTheaterSecond() {
  auto& theater = EditPlayer().talentTheaterData;
  if (!theater) return false;
  if (theater->RemainingTime > 0) --theater->RemainingTime;
  // A countdown at 0 or below stands still. From 2 it goes to 1 and returns false; from 1 it
  // reaches 0, starts again at 7200 and brings a ticket.
  if (theater->TicketsTime <= 0 || --theater->TicketsTime > 0) return false;
  theater->TicketsTime = kTicketSeconds;
  SetPropsCount(Props::TheatreTicket, Player().GetPropsCount(Props::TheatreTicket) + 1);
  return true;
}

// Has to run before the new count is stored, as it compares it with the one still held. If the
// server's ticket arrives with 3 seconds left here, the countdown restarts, so PassTheaterSecond
// doesn't add the same ticket again.
void Expiry::FollowTheaterTickets(int64_t count) {
  constexpr int64_t kMostDelay = 5;  // of the countdown, which came with a reply
  auto& theater = EditPlayer().talentTheaterData;
  bool isDue = theater && theater->TicketsTime > 0 && theater->TicketsTime <= kMostDelay;
  if (isDue && count > Player().GetPropsCount(Props::TheatreTicket))
    theater->TicketsTime = kTicketSeconds;
}

void Expiry::StopTheater() {
  // With both at 0, PassTheaterSecond neither counts down nor gives a ticket.
  if (auto& theater = EditPlayer().talentTheaterData)
    theater->RemainingTime = theater->TicketsTime = 0;
}

void Expiry::PassGoddessSecond() {
  if (auto& goddesses = EditPlayer().FairyData) goddesses->CountDownOneSecond();
}

void Expiry::EndGuildBoss() {
  // Only the time is cleared; the rest of the boss's record stays readable.
  if (auto& boss = EditState().unionBossData) boss->RemainTime = 0;
}

void Expiry::EndPillarsClimb() {
  if (auto& climb = EditPlayer().CycleActivityData) climb->RemainTime = 0;
}
