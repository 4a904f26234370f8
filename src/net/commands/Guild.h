/*
 * Declares the guild requests: membership, assistance, tasks and store, the boat trader, the trial
 * and the boss. Queries fetch a record and commands change something, often answering with the
 * changed record or the items gained. Two entries, AddUnionBossChallengeTimes and
 * AddUnionBossChallengeTime, send the same command, the first with a count and the second without
 * arguments. PostUnionAssist goes out as UnionAssist.
 */
#pragma once

#include "net/Command.h"

struct AssertUpdate;
struct BattleData;
struct UnionAssistanceListData;
struct UnionAuctionData;
// The boss fight answers with this type, whereas the trial's UnionChallenge answers with a plain
// BattleData.
struct UnionBossBattleData;
struct UnionBossData;
struct UnionBossRankData;
struct UnionChallengeData;
// Comes as a list from GetUnionChallengeDamageRewardData; the similarly named
// UnionChallengeRewordData is the single record of GetUnionChallengeRewardData.
struct UnionChallengePersonlRewordData;
struct UnionChallengeRewordData;
// The reply of most membership changes, and of the task list and shop queries too. Leaving,
// dismissing and the changes of name, slogan, announcement and logo answer with a bool instead, so
// after those the caller holds no new record.
struct UnionData;
struct UnionListData;

namespace Commands {

// Membership.
QUERY(List<Ptr<UnionListData>>, GetUnionList, ())
QUERY(Ptr<UnionData>, GetUnionWithId, (std::string unionId))
QUERY(Ptr<UnionData>, GetSelfUnionData, ())
COMMAND(Ptr<UnionData>, ApplyJoinUnion, (std::string unionId))
COMMAND(Ptr<UnionData>, QuickJoinUnion, ())
COMMAND(Ptr<UnionData>, CreateUnion,
        (std::string name, int32_t logo, std::string slogan, int32_t minLevel, int32_t isAutoJoin))
COMMAND(Ptr<UnionData>, AppointUnionJob, (std::string memberRoleId, int32_t job))
COMMAND(Ptr<UnionData>, KickUnionMember, (std::string memberRoleId))
COMMAND(bool, LeaveUnion, ())
COMMAND(bool, DismissUnion, ())
COMMAND(bool, ModifyUnionName, (std::string name))
COMMAND(bool, ModifyUnionSlogan, (std::string slogan))
COMMAND(bool, ModifyUnionAnnouncement, (std::string announcement))
COMMAND(bool, ModifyUnionLogo, (int32_t logo))
COMMAND(Ptr<UnionData>, ModifyUnionApplySetting, (int32_t minLevel, int32_t isAutoJoin))
COMMAND(Ptr<UnionData>, PassUnionJoinApply, (std::string roleId))
COMMAND(Ptr<UnionData>, RejectUnionJoinApply, (std::string roleId))
COMMAND(Ptr<UnionData>, AllPassUnionJoinApply, ())
COMMAND(Ptr<UnionData>, AllRejectUnionJoinApply, ())

// Assistance.
QUERY(Ptr<UnionAssistanceListData>, GetUnionAssistanceList, ())
COMMAND(bool, RequestUnionAssistance, ())
COMMAND(bool, PostUnionAssist, (std::string roleId),
        .cmd = "UnionAssist")  // false: it came too late

// Tasks and store.
QUERY(Ptr<UnionData>, GetUnionTaskList, ())
COMMAND(List<Ptr<AssertUpdate>>, GetUnionTaskReward, ())
COMMAND(List<Ptr<AssertUpdate>>, GetUnionActivityReward, ())
QUERY(Ptr<UnionData>, GetUnionShopData, ())
COMMAND(List<Ptr<AssertUpdate>>, BuyUnionShopItem, (int32_t configId, int32_t count))

// Boat trader.
QUERY(Ptr<UnionAuctionData>, GetUnionBoatTraderData, ())
COMMAND(int32_t, UnionBoatTraderReduce, ())  // how much the price fell
COMMAND(List<Ptr<AssertUpdate>>, UnionBoatTraderBuy, ())

// Trial.
QUERY(Ptr<UnionChallengeData>, GetUnionChallengeData, ())
COMMAND(Ptr<UnionChallengeData>, UnionChallengeInspire, ())
COMMAND(Ptr<BattleData>, UnionChallenge, ())
QUERY(Ptr<UnionChallengeRewordData>, GetUnionChallengeRewardData, ())
COMMAND(List<Ptr<AssertUpdate>>, GetUnionChallengeReward, ())
QUERY(List<Ptr<UnionChallengePersonlRewordData>>, GetUnionChallengeDamageRewardData, ())
COMMAND(List<Ptr<AssertUpdate>>, GetUnionChallengeDamageReward, ())

// Boss.
COMMAND(int32_t, AddUnionBossChallengeTimes, (int32_t count))
COMMAND(int32_t, AddUnionBossChallengeTime, (), .cmd = "AddUnionBossChallengeTimes")
QUERY(Ptr<UnionBossData>, GetUnionBossData, ())
COMMAND(Ptr<UnionBossBattleData>, UnionBossChallenge, ())
QUERY(Ptr<UnionBossRankData>, GetUnionBossRankData, ())

}  // namespace Commands
