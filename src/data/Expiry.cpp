#include "data/Expiry.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "data/Editing.h"
#include "data/MonthlyCards.h"
#include "data/StateChanges.h"
#include "engine/base/Time.h"
#include "foundation/Lasting.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Times.h"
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

std::vector<FieldId> UsedToday() {
  std::vector<FieldId> fields;
  VisitDailyCounts([&](FieldId field, auto used) {
    if (used != 0) fields.push_back(field);
  });
  return fields;
}

std::vector<FieldId> usedToday, begunByServer;
const Lasting lasting{usedToday, begunByServer};

}  // namespace

void Expiry::RemoveEndingGiftPacks() {
  constexpr int64_t kLastSeconds = 3;
  auto& packs = EditPlayer().GiftPacks;
  if (packs.empty()) return;
  std::erase_if(packs.Edit(),
                [](const Ptr<LimitGiftPack>& pack) { return pack->GetNewTime() <= kLastSeconds; });
}

void Expiry::RemoveEndedUpgradePacks() {
  auto& packs = EditPlayer().UpgradeLimitGiftPacks;
  std::vector<int32_t> ended;
  for (auto& [id, pack] : packs) {
    auto& row = Lookup<RechargeConfig>(pack->RechargeId);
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
    if (secondsLeft < 1 || Time::UnixSeconds() < end) return;
    secondsLeft = 0;
    hasEnded = true;
  };
  endIfDue(player.MonthlyCardEndTime, ends.first);
  endIfDue(player.MonthlyXinCardEndTime, ends.second);
  return hasEnded;
}

void Expiry::FollowServersDay() {
  constexpr int64_t kMostSecondsAhead = 120;
  if (!EditState().ServerData || Utils::GetNowTimeTill2400() > kMostSecondsAhead) {
    usedToday.clear();
    begunByServer.clear();
    return;
  }
  auto usedBefore = std::exchange(usedToday, UsedToday());
  for (FieldId field : usedBefore)
    if (std::ranges::count(usedToday, field) == 0) begunByServer.push_back(field);
}

void Expiry::BeginDay() {
  if (!EditState().ServerData) return;
  std::vector<FieldId> changed;
  VisitDailyCounts([&](FieldId field, auto& used) {
    if (used == 0 || std::ranges::count(begunByServer, field) > 0) return;
    used = 0;
    changed.push_back(field);
  });
  AnnounceChanges(changed);
}

bool Expiry::EndForgeUpgrade() {
  int64_t end = Player().GetBuildingDeviceUpgradeEnd();
  if (end == 0 || Time::UnixSeconds() < end) return false;
  EditPlayer().EndBuildingDeviceUpgrade();
  AnnounceChanges({&GamePlayerData::AssistanceTime, &GameData::BuildingDeviceLevel});
  return true;
}

bool Expiry::PassTheaterSecond() {
  constexpr int64_t kTicketSeconds = 7200;
  auto& theater = EditPlayer().talentTheaterData;
  if (!theater) return false;
  if (theater->RemainingTime > 0) --theater->RemainingTime;
  if (theater->TicketsTime <= 0 || --theater->TicketsTime > 0) return false;
  theater->TicketsTime = kTicketSeconds;
  SetPropsCount(Props::TheatreTicket, Player().GetPropsCount(Props::TheatreTicket) + 1);
  return true;
}

void Expiry::StopTheater() {
  if (auto& theater = EditPlayer().talentTheaterData)
    theater->RemainingTime = theater->TicketsTime = 0;
}

void Expiry::PassGoddessSecond() {
  if (auto& goddesses = EditPlayer().FairyData) goddesses->CountDownOneSecond();
}

void Expiry::EndGuildBoss() {
  if (auto& boss = EditState().unionBossData) boss->RemainTime = 0;
}

void Expiry::EndPillarsClimb() {
  if (auto& climb = EditPlayer().CycleActivityData) climb->RemainTime = 0;
}
