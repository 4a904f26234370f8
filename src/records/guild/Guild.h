#pragma once

#include "engine/base/Reflect.h"
#include "engine/base/Time.h"

struct UnionActivityData;
struct UnionApplyData;
struct UnionAssistanceItemData;
struct UnionAuctionProp;
struct UnionBoatTraderRecord;
struct UnionDailyShop;
struct UnionLogData;
struct UnionMembersData;
struct UnionRewards;
struct UnionTaskData;

// The positions in a guild. A higher one may do all that a lower one may.
namespace GuildJob {
constexpr int32_t Member = 0, Elder = 1, Deputy = 2, Leader = 3;
}  // namespace GuildJob

// What both the screens and the server check. Lengths are in UTF-16 units.
namespace GuildLimits {
constexpr size_t kName = 10, kSlogan = 50, kAnnouncement = 100;
constexpr int32_t kFlags = 4, kDeputies = 1, kElders = 3, kRenamePrice = 500;
// The highest level that a guild may demand of applicants.
int32_t HighestMinLevel();
}  // namespace GuildLimits

struct UnionData {
  std::string Id, Name;
  int32_t Logo = 0;  // flag
  std::string Announcement, Slogan;
  int32_t Level = 0, CurExp = 0, MaxExp = 0, MaxMemberCount = 0;
  List<Ptr<UnionMembersData>> Members;
  List<Ptr<UnionLogData>> Log;
  List<Ptr<UnionApplyData>> Applies;
  int64_t BattleValue = 0;    // sum of the members'
  int32_t MinLevel = 0;       // needed to join
  bool IsAutoJoin = false;    // no approval needed
  int32_t SelfJob = 0;        // a GuildJob
  int32_t DailyActivity = 0;  // points today
  List<Ptr<UnionActivityData>> Activities;
  List<Ptr<UnionTaskData>> Tasks;
  bool IsApply = false;
  List<Ptr<UnionDailyShop>> DailyShop, WeeklyShop;
  int32_t RankIndex = 0;
  int64_t BoatTraderRemainTime = 0;  // left of the auction
  FIELDS(Id, Name, Logo, Announcement, Slogan, Level, CurExp, MaxExp, MaxMemberCount, Members, Log,
         Applies, BattleValue, MinLevel, IsAutoJoin, SelfJob, DailyActivity, Activities, Tasks,
         IsApply, DailyShop, WeeklyShop, RankIndex, BoatTraderRemainTime)

  int64_t receivedAt = Time::UnixSeconds();

  int64_t BoatTraderEndTime() const { return receivedAt + BoatTraderRemainTime; }
  Ptr<UnionMembersData> FindMember(const std::string& roleId) const;
  int32_t CountWithJob(int32_t job) const;
  // By position, then power, then today's contribution, then id.
  void SortMembers();
};

// Whether a reply holds a guild. Servers say "none" with a null or with an empty id.
inline bool IsGuild(const Ptr<UnionData>& guild) { return guild && !guild->Id.empty(); }

struct UnionMembersData {
  std::string RoleId;
  int32_t Job = 0;
  int64_t Donate = 0, JoinTime = 0;
  std::string RoleName;
  int64_t BattleValue = 0, LastOnlineTime = 0, TodayDonate = 0;
  int32_t RoleType = 0, Stage = 0, BuildingDeviceLevel = 0, Avatar = 0, Outward = 0,
          AvatarFrame = 0, Bubble = 0, Title = 0, Arms = 0;
  FIELDS(RoleId, Job, Donate, JoinTime, RoleName, BattleValue, LastOnlineTime, TodayDonate,
         RoleType, Stage, BuildingDeviceLevel, Avatar, Outward, AvatarFrame, Bubble, Title, Arms)
  const std::string& RowId() const { return RoleId; }
};

struct UnionLogData {
  std::string Content;
  int64_t Time = 0;
  FIELDS(Content, Time)
};

struct UnionApplyData {
  std::string RoleId, RoleName;
  int64_t ApplyTime = 0, BattleValue = 0;
  int32_t RoleType = 0, Stage = 0, BuildingDeviceLevel = 0, Avatar = 0, Outward = 0,
          AvatarFrame = 0, Bubble = 0, Title = 0;
  FIELDS(RoleId, RoleName, ApplyTime, BattleValue, RoleType, Stage, BuildingDeviceLevel, Avatar,
         Outward, AvatarFrame, Bubble, Title)
  const std::string& RowId() const { return RoleId; }
};

struct UnionActivityData {
  int32_t Id = 0;
  int32_t RequestActivity = 0;  // points needed
  bool IsGetReward = false;
  List<Ptr<UnionRewards>> Rewards;
  FIELDS(Id, RequestActivity, IsGetReward, Rewards)
};

struct UnionTaskData {
  int32_t Id = 0, TaskType = 0, CurrentValue = 0, RequestValue = 0;
  bool IsGetReward = false;
  List<Ptr<UnionRewards>> Rewards;
  FIELDS(Id, TaskType, CurrentValue, RequestValue, IsGetReward, Rewards)
  int32_t RowId() const { return Id; }
};

struct UnionRewards {
  int32_t Id = 0, Count = 0;
  FIELDS(Id, Count)
};

struct UnionListData {
  std::string Id, Name;
  int32_t Logo = 0;
  int64_t BattleValue = 0;
  int32_t RankIndex = 0, Level = 0, CurMember = 0, MaxMember = 0;
  int32_t MinLevel = 0;  // needed to join; not every server tells it here
  bool IsApply = false;
  std::string ClanLeaderName;
  FIELDS(Id, Name, Logo, BattleValue, RankIndex, Level, CurMember, MaxMember, MinLevel, IsApply,
         ClanLeaderName)
  const std::string& RowId() const { return Id; }
};

// A row of any shop.
struct UnionDailyShop {
  int32_t ConfigId = 0;  // what the buy commands send
  int32_t AssetId = 0;
  int64_t AssetCount = 0;
  int32_t BuyCostId = 0, BuyCostCount = 0;  // price
  int32_t LimitCount = 0;                   // purchases left; below 0 stands for any number
  int32_t PurchasedCount = 0;               // not subtracted from those left
  int32_t LimitType = 0;                    // 0 is none, whatever `LimitCount` says
  int32_t UnlockType = 0, UnlockRequire = 0;
  bool IsUnlock = false;
  FIELDS(ConfigId, AssetId, AssetCount, BuyCostId, BuyCostCount, LimitCount, PurchasedCount,
         LimitType, UnlockType, UnlockRequire, IsUnlock)
  int32_t RowId() const { return ConfigId; }
  bool IsLimited() const { return LimitType > 0 && LimitCount >= 0; }
  bool IsSoldOut() const { return IsLimited() && LimitCount == 0; }
};

struct UnionAssistanceListData {
  ::List<Ptr<UnionAssistanceItemData>> List;
  int32_t AssisTimes = 0;  // given today
  FIELDS(List, AssisTimes)
};

struct UnionAssistanceItemData {
  std::string RoleId, RoleName;
  int32_t BuildingLevel = 0;  // the upgrade helped with
  int32_t CurTime = 0, MaxTime = 0;
  bool IsAssist = false;  // the player has helped
  FIELDS(RoleId, RoleName, BuildingLevel, CurTime, MaxTime, IsAssist)
  const std::string& RowId() const { return RoleId; }
};

struct UnionAuctionData {
  List<Ptr<UnionAuctionProp>> SellProps;
  int32_t OriginPrice = 0, CurrentPrice = 0;
  List<Ptr<UnionBoatTraderRecord>> Records;
  int64_t RemainTime = 0;
  bool IsBuy = false, IsReduce = false;  // by the player
  FIELDS(SellProps, OriginPrice, CurrentPrice, Records, RemainTime, IsBuy, IsReduce)
};

struct UnionAuctionProp {
  int32_t Id = 0, Count = 0;
  FIELDS(Id, Count)
};

struct UnionBoatTraderRecord {
  std::string RoleId, RoleName;
  int32_t Reduce = 0;  // the price cut by this member
  bool IsBuy = false;
  FIELDS(RoleId, RoleName, Reduce, IsBuy)
};
