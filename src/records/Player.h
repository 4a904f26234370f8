#pragma once

#include "engine/base/Reflect.h"
#include "foundation/config/Enums.h"
#include "records/modes/PeakArena.h"

enum class Feature : int32_t;
struct AppearanceUnlockData;
struct AttributeInfo;
struct AutoBuildingSettings;
struct BuildingDeviceUpgrade;
struct CycleActivityForPlayer;
struct DailyData;
struct DailyRechargePack;
struct DragonExploringData;
struct DragonExploringRankData;
struct DragonExploringStatus;
struct DragonGenieData;
struct DragonSoulData;
struct DungeonDailyData;
struct EmailData;
struct EquipmentData;
struct FairyData;
struct FirstPackData;
struct GameData;
struct GameTask;
struct LevelBaseAttribute;
struct LimitGiftPack;
struct MagicCircle;
struct MonsterCardsAllData;
struct PvPRankData;
struct ResCollDailyData;
struct RoleGiftedData;
struct Talent;
struct TalentShowResultData;
struct TalentTheaterData;
struct UnionData;
struct UpgradeLimitGiftPack;
struct UpgradeTask;
struct WarOrderData;
struct WeeklyCardData;

namespace Symbol {
struct SymbolData;
}  // namespace Symbol

struct GamePlayerData {
  bool IsRoleInit = false;  // false: the account has no character on this server yet
  std::string ServerId, ServerName, Area;
  std::string RoleId;     // also the prefix of preference keys of this role
  std::string SessionId;  // for the reconnect packet
  std::string Name;
  int64_t CreateTime = 0;        // creation time of the role
  Own<::GameData> GameData;      // core progress and all counts
  bool UnionAssistance = false;  // guild assistance may be shown
  std::string UnionId;           // empty without a guild
  Own<::DailyData> DailyData;
  Own<::AttributeInfo> AttributeInfo;
  Own<::UpgradeTask> UpgradeTask;  // rank-up
  Own<GameTask> CurrentTask;       // shown on the quest bar
  Own<::Talent> Talent;
  Own<::MagicCircle> MagicCircle;
  Own<::PvPRankData> PvPRankData;  // ranked arena
  int32_t BattleDragonConfigId = 0;
  Own<DragonGenieData> DragonData;
  Own<UnionData> SelfUnionData;
  Own<::FairyData> FairyData;
  int32_t AssistanceTime = 0;  // above 0: help was asked for the running forge upgrade
  int32_t ModifyNameTimes = 0, PvPWinTimes = 0;
  List<Ptr<LimitGiftPack>> GiftPacks;  // limited-time offers
  List<Ptr<::EmailData>> EmailData;
  Own<::DragonSoulData> DragonSoulData;
  int32_t FirstPackId = 0;
  Map<int32_t, Ptr<FirstPackData>> FirstPack;  // by pack id
  int32_t ResDungeonMaxTimes = 0, PvPTicketMaxCount = 0;
  int64_t MonsterIndex = 0;  // the monster now on the battlefield; grows by 1 per kill
  int32_t RoleType = 0;      // character class, from 10001
  // Appearance ids.
  int32_t Avatar = 0, Outward = 0, AvatarFrame = 0, Arms = 0, Bubble = 0, Title = 0;
  bool IsSelectOutward = false;  // false: the outfit follows the rank
  Map<std::string, int32_t> UnLockIds;
  int32_t DungeonTowerLevelId = 0, DungeonTowerMaxId = 0;
  Map<int32_t, Ptr<AppearanceUnlockData>> AppearanceUnlockDict;
  int32_t IsBanLogin = 0, IsBanChat = 0;
  Map<TaskTypeEnum, int32_t> Counter;  // lifetime counts
  // Stored boss attempts; every BossMaxProgress steps add one.
  int32_t BossStorageMaxCount = 0, BossStorageCurCount = 0, BossMaxProgress = 0,
          BossCurProgress = 0;
  int32_t BossMaxDayCount = 0, BossTodayCount = 0, ServerOpenDay = 0;
  int32_t DragonAdTimes = 0, SymbolAdTimes = 0, TalentAdTimes = 0;  // adverts watched today
  int64_t MonthlyCardEndTime = 0;      // seconds left, below 1 when not held
  bool MonthlyDailyReward = false;     // taken today
  int64_t MonthlyXinCardEndTime = 0;   // seconds left, below 1 when not held
  bool MonthlyXinDailyReward = false;  // taken today
  bool GotLifelongCard = false;
  bool LifelongDailyReward = false;  // taken today
  int32_t LifelongCardLevel = 0;
  Own<::WeeklyCardData> WeeklyCardData;
  Own<::DailyRechargePack> DailyRechargePack;
  Map<int32_t, Ptr<UpgradeLimitGiftPack>> UpgradeLimitGiftPacks;
  float TotalRechargeAmount = 0;
  int32_t OneStrikeProgress = 0, SpecialMonsterCurProgress = 0, SpecialMonsterMaxProgress = 0;
  int32_t CurSpecialMonsterId = 0;  // 0 when none is there
  int32_t SpecialBuffType = 0;
  int32_t SpecialBuffTimes = 0;  // uses left
  int32_t SpecialMonsterEscapeTime = 0, SpecialMonsterDailyCount = 0, SpecialMonsterDailyMax = 0,
          SpecialBuffAccRemainTime = 0;
  Own<MonsterCardsAllData> MonsterCardData;
  Own<RoleGiftedData> GiftedData;
  Own<CycleActivityForPlayer> CycleActivityData;            // pillars climb
  Own<TopBattleData> topBattleData = New<TopBattleData>();  // peak arena
  Own<TalentTheaterData> talentTheaterData;
  Own<TalentShowResultData> talentShowResultData;
  Own<TalentTheaterData> talentTheaterRankData;
  Own<DragonExploringData> dragonExploringData;
  Own<DragonExploringRankData> dragonExploringRankData;
  // Dragons assigned to exploring slots.
  List<Ptr<DragonExploringStatus>> dragonExploringStatusList;
  Own<Symbol::SymbolData> SymbolData;
  Map<int32_t, Ptr<WarOrderData>> SupplyData;  // by track id
  FIELDS(IsRoleInit, ServerId, ServerName, Area, RoleId, SessionId, Name, CreateTime, GameData,
         UnionAssistance, UnionId, DailyData, AttributeInfo, UpgradeTask, CurrentTask, Talent,
         MagicCircle, PvPRankData, BattleDragonConfigId, DragonData, SelfUnionData, FairyData,
         AssistanceTime, ModifyNameTimes, PvPWinTimes, GiftPacks, EmailData, DragonSoulData,
         FirstPackId, FirstPack, ResDungeonMaxTimes, PvPTicketMaxCount, MonsterIndex, RoleType,
         Avatar, Outward, AvatarFrame, Arms, Bubble, Title, IsSelectOutward, UnLockIds,
         DungeonTowerLevelId, DungeonTowerMaxId, AppearanceUnlockDict, IsBanLogin, IsBanChat,
         Counter, BossStorageMaxCount, BossStorageCurCount, BossMaxProgress, BossCurProgress,
         BossMaxDayCount, BossTodayCount, ServerOpenDay, DragonAdTimes, SymbolAdTimes,
         TalentAdTimes, MonthlyCardEndTime, MonthlyDailyReward, MonthlyXinCardEndTime,
         MonthlyXinDailyReward, GotLifelongCard, LifelongDailyReward, LifelongCardLevel,
         WeeklyCardData, DailyRechargePack, UpgradeLimitGiftPacks, TotalRechargeAmount,
         OneStrikeProgress, SpecialMonsterCurProgress, SpecialMonsterMaxProgress,
         CurSpecialMonsterId, SpecialBuffType, SpecialBuffTimes, SpecialMonsterEscapeTime,
         SpecialMonsterDailyCount, SpecialMonsterDailyMax, SpecialBuffAccRemainTime,
         MonsterCardData, GiftedData, CycleActivityData, topBattleData, talentTheaterData,
         talentShowResultData, talentTheaterRankData, dragonExploringData, dragonExploringRankData,
         dragonExploringStatusList, SymbolData, SupplyData)

  void SetUnlockStatus(Feature feature, int32_t status);
  void WearOutfitOfRank(int32_t outward);  // unless the player has chosen an outfit
  int64_t GetPropsCount(int32_t id) const;
  Ptr<EquipmentData> GetEquipment(int32_t index) const;  // worn
  // Uses up one charge of the buff that kills with one blow. Returns false if there is none.
  bool UseSpecialBuff();
  // Turns a full boss progress bar into one stored boss attempt.
  void StoreBossProgress();
  void CountKills(int32_t change) { MonsterIndex += change; }
  void CheckNull();
  // When the forge's upgrade time was last received, in Unix seconds. It is kept on the device.
  void SetBuildingDeviceUpgradeStartTime(int64_t time) const;
  int64_t GetBuildingDeviceUpgradeStartTime() const;
  // Stores the time that the forge's upgrade still takes, counted from now.
  void FollowBuildingDeviceUpgrade(const BuildingDeviceUpgrade& upgrade);
  int64_t GetBuildingDeviceUpgradeEnd() const;  // Unix seconds, 0 when none runs
  void EndBuildingDeviceUpgrade();
  // Pass 1 once the guild has been asked to help with the upgrade, and 0 to reset that.
  void SetAssistanceTime(int32_t times);
};
// Defined in Player.cpp, so that code that reads a player needn't include every nested record.
template <>
const TypeInfo& TypeOf<GamePlayerData>();

struct GameData {
  int32_t Level = 0;
  int32_t TotalExp = 0;  // within the level
  int32_t Stage = 0;
  float BattleSpeed = 0;
  int32_t BuildingDeviceLevel = 0;            // the forge
  int64_t BuildingDeviceUpgradeNeedTime = 0;  // seconds left on arrival, 0 when no upgrade runs
  int64_t BuildingDeviceNextAdTime = 0;
  int32_t AdventureLevelId = 0, DungeonChallengeId = 0;
  Map<int32_t, int64_t> Asserts = kEmpty;                // prop id to count
  Map<int32_t, Ptr<EquipmentData>> Equipments = kEmpty;  // worn, by slot
  List<Ptr<EquipmentData>> TempEquipments = kEmpty;      // drawn and not yet decided on
  List<Ptr<EquipmentData>> RewardEquipments = kEmpty;  // received as rewards and not yet decided on
  int32_t CurrentTaskId = 0;
  Ptr<AutoBuildingSettings> AutoSettings;
  int32_t IdActivityClick = 0;  // the open dragon valley: 1009 or 10099
  FIELDS(Level, TotalExp, Stage, BattleSpeed, BuildingDeviceLevel, BuildingDeviceUpgradeNeedTime,
         BuildingDeviceNextAdTime, AdventureLevelId, DungeonChallengeId, Asserts, Equipments,
         TempEquipments, RewardEquipments, CurrentTaskId, AutoSettings, IdActivityClick)

  int32_t GetBestQuality() const;  // of the drawn pieces, at least 1
  List<Ptr<EquipmentData>> PendingPiecesOfSlot(int32_t slot) const;
};

struct AutoBuildingSettings {
  int32_t Quality = 0;
  bool IsEnable1 = false, IsEnable2 = false;
  int32_t SecondaryAttribute1 = 0, SecondaryAttribute2 = 0, TerminateAttribute1 = 0,
          TerminateAttribute2 = 0;
  FIELDS(Quality, IsEnable1, IsEnable2, SecondaryAttribute1, SecondaryAttribute2,
         TerminateAttribute1, TerminateAttribute2)
};

struct DailyData {
  Ptr<::ResCollDailyData> ResCollDailyData;
  Ptr<::DungeonDailyData> DungeonDailyData;
  FIELDS(ResCollDailyData, DungeonDailyData)
};

struct ResCollDailyData {
  int32_t AdRefreshTime = 0;  // adverts watched today
  int32_t CollectFatigue = 0;
  FIELDS(AdRefreshTime, CollectFatigue)
};

struct DungeonDailyData {
  int32_t ResDungeonSweepTimes = 0, DamageDungeonTimes = 0;  // used today
  FIELDS(ResDungeonSweepTimes, DamageDungeonTimes)
};

struct UpgradeTask {
  int32_t LevelTaskId = 0, NextLevelTaskId = 0;
  int32_t CurrentMaxLevel = 0, NextMaxLevel = 0;  // level cap of the rank
  Ptr<LevelBaseAttribute> CurrentBase, NextBase;
  List<Ptr<GameTask>> Tasks;  // conditions of the next rank
  int32_t Salary = 0;         // the rank's, or once it is claimed, what was paid
  bool IsSalaryGet = false;
  FIELDS(LevelTaskId, NextLevelTaskId, CurrentMaxLevel, NextMaxLevel, CurrentBase, NextBase, Tasks,
         Salary, IsSalaryGet)

  int32_t Stage() const { return LevelTaskId - 20000; }
  bool AllCompleted() const;
  // Whether the next rank is that of a new title.
  bool EndsWithPromotion() const;
  void OfferSalaryAgain() { IsSalaryGet = false; }
};

struct PrivilegeData {
  int32_t ResDungeonMaxTimes = 0, PvPTicketMaxCount = 0, BossMaxDayCount = 0,
          BossStorageMaxCount = 0;
  FIELDS(ResDungeonMaxTimes, PvPTicketMaxCount, BossMaxDayCount, BossStorageMaxCount)
};

struct ServerPushData {
  int32_t ServerOpenDay = 0;
  FIELDS(ServerOpenDay)
};

struct UpdateAppearanceData {
  int32_t Avatar = 0, Outward = 0, AvatarFrame = 0, Arms = 0, Bubble = 0, Title = 0, RoleType = 0;
  FIELDS(Avatar, Outward, AvatarFrame, Arms, Bubble, Title, RoleType)
};

struct SpecialBossData {
  int64_t StartTime = 0, EndTime = 0;
  int32_t ChallengeTimes = 0;
  FIELDS(StartTime, EndTime, ChallengeTimes)
};

struct AppearanceUnlockData {
  int32_t Id = 0, Level = 0;
  int64_t OverTime = 0;  // when a timed look expires; below 1 while that isn't known
  FIELDS(Id, Level, OverTime)
};

struct AccountData {
  std::string UserId, Token;
  FIELDS(UserId, Token)
};

struct MonsterStart {
  int32_t Id = 0;  // special monster
  bool IsNew = false;
  int32_t Progress = 0;
  FIELDS(Id, IsNew, Progress)
};

struct UnlockRewardInfo {
  int32_t UnlockId = 0;
  bool GotReward = false;
  FIELDS(UnlockId, GotReward)
  int32_t RowId() const { return UnlockId; }
};
