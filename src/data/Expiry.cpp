#include "data/Expiry.h"

#include <vector>

#include "data/Editing.h"
#include "data/MonthlyCards.h"
#include "data/StateChanges.h"
#include "engine/base/Time.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "records/Offers.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/growth/Goddess.h"
#include "records/growth/TalentTheater.h"
#include "records/guild/GuildBoss.h"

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

void Expiry::ReopenCardClaims() {
  auto& player = EditPlayer();
  player.MonthlyDailyReward = player.MonthlyXinDailyReward = player.LifelongDailyReward = false;
  if (auto& weekly = player.WeeklyCardData)
    weekly->DailyFreeReward = weekly->GenieCardDailyReward = weekly->DragonCardDailyReward = false;
  AnnounceChanges({&GamePlayerData::WeeklyCardData, &GamePlayerData::LifelongDailyReward});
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
