/*
 * Holds the state of the shop's offers: limited packs, daily and weekly purchases, funds,
 * accumulated payments and the war order. The outer records own lists of item records, which point
 * to small reward records with a taken flag and a lock flag. FIELDS names the members that take
 * part in reflection, so a new member has to be added there as well unless it is only derived, as
 * PayData::config is. The forward declarations let a record hold pointers to types that are
 * defined further down.
 */
#pragma once

#include "engine/base/Reflect.h"
#include "engine/base/Time.h"

struct AccumulatePayConfig;
struct AlreadyPurchasedItemData;
struct DailyRechargeItemData;
struct FundListData;
struct FundRewardsData;
struct PayData;
struct PayRewardData;
struct WarOrderReward;
struct WarOrderTaskItemData;

struct LimitGiftPack {
  int32_t Id = 0;
  int64_t EndTime = 0;  // seconds from ReceivedTime
  bool IsBuy = false;
  int32_t Step = 0, BuyLimitTimes = 0;
  List<int32_t> SubRechargeId;
  // A new pack counts from the moment it is constructed, so its time runs even if nobody sets this
  // field.
  int64_t ReceivedTime = Time::UnixSeconds();
  FIELDS(Id, EndTime, IsBuy, Step, BuyLimitTimes, SubRechargeId, ReceivedTime)

  // Makes a pack that isn't part of the player's state.
  static Ptr<LimitGiftPack> GetLimitGiftPack(int32_t id);
  int64_t GetNewTime() const;  // seconds left, below 0 after the end
};

struct UpgradeLimitGiftPack {
  int32_t RechargeId = 0, BuyLimitTimes = 0;
  // A point in time, unlike LimitGiftPack::EndTime, which is a span; the two must not be compared
  // or passed to the same countdown.
  int64_t EndTime = 0;  // Unix seconds
  FIELDS(RechargeId, BuyLimitTimes, EndTime)
};

struct FirstPackData {
  int64_t BuyTime = 0;
  bool Receive = false, ReceiveDay3 = false;  // the rewards of the second and the third day
  FIELDS(BuyTime, Receive, ReceiveDay3)
};

struct ComGiftLimitData {
  int32_t Id = 0, Num = 0;
  FIELDS(Id, Num)
};

struct DailyRechargePack {
  bool DailyFreeReward = false;      // taken today
  Map<int32_t, bool> DailyGiftPack;  // bought today, by pack id
  FIELDS(DailyFreeReward, DailyGiftPack)
};

// The member called List hides the List template inside this struct, so the member's type has to
// be written ::List. The other records with such a member do the same.
struct DailyRechargeData {
  ::List<Ptr<DailyRechargeItemData>> List;
  int64_t Countdown = 0;  // to the reset
  FIELDS(List, Countdown)
};

struct DailyRechargeItemData {
  int32_t Id = 0, Num = 0;
  List<Ptr<AlreadyPurchasedItemData>> Items;  // choices already taken
  FIELDS(Id, Num, Items)
  int32_t RowId() const { return Id; }
};

struct AlreadyPurchasedItemData {
  int32_t Id = 0, Count = 0;
  FIELDS(Id, Count)
};

struct WeeklyCardData {
  bool DailyFreeReward = false;
  // Each card has its own end time here and its own daily flag below, so one can run out while the
  // other goes on.
  int64_t GenieCardEndTime = 0, DragonCardEndTime = 0;               // Unix seconds
  bool GenieCardDailyReward = false, DragonCardDailyReward = false;  // taken today
  FIELDS(DailyFreeReward, GenieCardEndTime, DragonCardEndTime, GenieCardDailyReward,
         DragonCardDailyReward)
};

struct FundData {
  List<Ptr<FundListData>> FundList;
  bool IsBuy = false;
  FIELDS(FundList, IsBuy)
};

struct FundListData {
  int32_t ConfigId = 0;
  // The same row carries two independent states, one for each track.
  Ptr<FundRewardsData> BasicRewards, BuyRewards;
  FIELDS(ConfigId, BasicRewards, BuyRewards)
};

struct FundRewardsData {
  bool IsReceive = false;
  bool IsLock = false;  // not yet reached
  FIELDS(IsReceive, IsLock)
};

struct AccumulatePayData {
  ::List<Ptr<PayData>> List;
  int32_t Countdown = 0;
  int32_t Value = 0;  // total
  int32_t Daily = 0;
  FIELDS(List, Countdown, Value, Daily)
};

// Only the id and the rewards are listed in FIELDS; the config row is found from ConfigId through
// GetConfig.
struct PayData {
  int32_t ConfigId = 0;
  Ptr<PayRewardData> Rewards;
  FIELDS(ConfigId, Rewards)

  Ptr<AccumulatePayConfig> config;
  const Ptr<AccumulatePayConfig>& GetConfig();
};

// Shared by the accumulated payments and the war order. The flags are numbers here, whereas
// FundRewardsData keeps the same pair as booleans.
struct PayRewardData {
  int32_t IsReceive = 0;  // 1 when taken
  int32_t IsLock = 0;     // 1 until reached
  FIELDS(IsReceive, IsLock)
};

struct WarOrderData {
  ::List<Ptr<WarOrderReward>> List;
  int32_t IsBuy = 0;  // 1 with the paid track
  int32_t Countdown = 0;
  int32_t Count = 0;  // progress
  FIELDS(List, IsBuy, Countdown, Count)
};

struct WarOrderReward {
  int32_t ConfigId = 0;
  Ptr<PayRewardData> BasicRewards, BuyRewards;
  FIELDS(ConfigId, BasicRewards, BuyRewards)
};

struct WarOrderTaskData {
  ::List<Ptr<WarOrderTaskItemData>> List;
  int32_t IsBuy = 0, Countdown = 0, DoneNum = 0;
  FIELDS(List, IsBuy, Countdown, DoneNum)
};

struct WarOrderTaskItemData {
  int32_t Id = 0, Num = 0;
  int32_t IsReceive = 0;  // 1 when taken
  FIELDS(Id, Num, IsReceive)
};

struct WarOrderGiftPackData {
  ::List<int32_t> List;  // levels bought
  int32_t Value = 0, Countdown = 0;
  int32_t DailyIsReceive = 0;  // 1 when taken today
  int32_t Level = 0;
  FIELDS(List, Value, Countdown, DailyIsReceive, Level)
};
