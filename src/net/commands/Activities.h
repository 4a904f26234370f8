/*
 * Declares the calls to the game server for event activities, from the open-server trial and
 * check-in to the theater, the roulette and the special boss. Each entry gives the reply's type,
 * the function and its arguments; `.cmd` names the command where it differs from the function, and
 * `.fixed` holds an argument that no caller chooses. The replies hold their records through Ptr,
 * so declarations are enough here, and Activities.cpp includes the headers of the records.
 */
#pragma once

#include "net/Command.h"

struct AdventureLevelActivityRankData;
struct AssertUpdate;
struct CarouselUpdateData;
struct CycleActivityForPlayer;
struct DailyBenefitdata;
struct DailyRechargeItemData;
// Shares the command "GetRandDataList" with GeneralRankData. GetTalentRankDataList fixes the
// argument "3" and reads this record, while GetRankDataList takes the type from its caller and
// reads the other, so the function called decides how the reply is read.
struct DragonExploringRankData;
// The trial's query and both its reward commands answer with this record. The exchange and the
// gift pack return void, so their replies bring no new state of the trial.
struct SevenDayActivityData;
struct ShowTalentData;
struct SpecialBossData;
struct SpecialboxData;
struct TalentShowResultData;
struct TalentTheaterData;

namespace GeneralRank {
struct GeneralRankData;
}  // namespace GeneralRank

namespace Commands {

// Open-server trial.
QUERY(Ptr<SevenDayActivityData>, GetServerOpenTrial, ())
COMMAND(Ptr<SevenDayActivityData>, GetServerOpenTrialTaskReward, ())
COMMAND(Ptr<SevenDayActivityData>, GetTrialTargetReward, ())
COMMAND(void, GetServerOpenTrialExchange, (int32_t configId, int32_t count))
COMMAND(void, BuyServerOpenTrialGiftPack, (int32_t configId, int32_t userCoin))

// Rank missions.
QUERY(Ptr<AdventureLevelActivityRankData>, GetRankMissionLevelData, ())
COMMAND(Ptr<AdventureLevelActivityRankData>, GetRankMissionLevelTask, ())

// Daily bonus and check-in.
QUERY(Ptr<DailyBenefitdata>, GetDailyBenefitStatus, ())
COMMAND(void, GetDailyBenefit, (int32_t configId))
// The reply holds the claimed days, as "1,2,3", and today's index.
QUERY(List<std::string>, Get7thStatus, ())
COMMAND(void, Get7thgetDay, (int32_t day))

// Sharing, rating, subscriptions.
COMMAND(void, ShareTask, ())
COMMAND(List<Ptr<AssertUpdate>>, GetShareReward, (std::string shareID), .cmd = "Sharing")
COMMAND(int32_t, RatingReward, (), .cmd = "Rating")
COMMAND(void, SaveSubscribe, (List<int32_t> ids))

// Theater event.
QUERY(Ptr<TalentTheaterData>, GetGenieTheaterData, ())
COMMAND(Ptr<TalentShowResultData>, StartShow,
        (int32_t activityId, int32_t talentId1, int32_t talentId2, int32_t talentId3))
COMMAND(List<Ptr<ShowTalentData>>, RefreshShow, ())
COMMAND(void, GetGenieTheaterTaskReward, ())
QUERY(int32_t, GetGenieTotalRechargeData, ())
COMMAND(void, GetGenieTotalRechargeRewards, ())
QUERY(Ptr<DragonExploringRankData>, GetTalentRankDataList, (), .cmd = "GetRandDataList",
      .fixed = "3")

// Pillars climb.
QUERY(Ptr<CycleActivityForPlayer>, GetCycleActivityData, ())
COMMAND(Ptr<CycleActivityForPlayer>, GetCycleActivityReward, (int32_t configId))
QUERY(List<Ptr<DailyRechargeItemData>>, GetCycleActivityPack, ())

// Special-box roulette.
QUERY(Ptr<SpecialboxData>, GetCarouselActivityData, ())
COMMAND(List<Ptr<AssertUpdate>>, GetCarouselActivityRewards, (int32_t count))
COMMAND(List<Ptr<AssertUpdate>>, GetCarouselActivityRewardsByAd, ())
COMMAND(Ptr<CarouselUpdateData>, GetCarouselActivityTaskReward, ())

// Rankings of several events.
QUERY(Ptr<GeneralRank::GeneralRankData>, GetRankDataList, (int32_t type), .cmd = "GetRandDataList")

// Special boss.
QUERY(Ptr<SpecialBossData>, GetSpecialBossData, ())

}  // namespace Commands
