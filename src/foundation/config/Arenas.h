/*
 * Describes the rows for the world boss, the peak arena with its robots, and the daily and weekly
 * arena rewards. The classes hold data and no logic: ConfigDataList fills them from JSON through
 * the fields that FIELDS_OF lists, and finds them by Id. Some rows lead to others by id, as
 * PeakArenaConfig does to PeakRobotConfig, and References records those links.
 */
#pragma once

#include "foundation/config/BaseConfig.h"

// World boss.
struct WorldBossConfig : BaseConfig {
  List<int32_t> PropsList, PropsCount;
  // BuyCostItem is the id of a row in PropsConfig, while CostNum below holds plain numbers.
  int32_t BattleRoundMax = 0, BuyMax = 0, BuyCostItem = 0;
  List<int32_t> CostNum;
  // References declares both skeletons, but not MonsterName, which is no asset.
  std::string MonsterName, MonsterSkeleton, MonsterSkillSkeleton;
  // The row derives from BaseConfig and not from MonsterRow, so it carries the boss's values
  // itself.
  float UIScale = 0, Attack = 0, AntStun = 0, AntCrit = 0, AntCombo = 0, AntMiss = 0,
        AntCounter = 0, AntSuckBlood = 0;
  FIELDS_OF(BaseConfig, PropsList, PropsCount, BattleRoundMax, BuyMax, BuyCostItem, CostNum,
            MonsterName, MonsterSkeleton, MonsterSkillSkeleton, UIScale, Attack, AntStun, AntCrit,
            AntCombo, AntMiss, AntCounter, AntSuckBlood)
  static constexpr auto References =
      "PropsConfig: PropsList BuyCostItem; skeleton: MonsterSkeleton MonsterSkillSkeleton";
};

// World boss damage targets.
struct WorldBossTargetConfig : BaseConfig {
  int32_t ActivityId = 0, Level = 0, RequestDamage = 0;
  List<int32_t> PropId, PropsCount;
  FIELDS_OF(BaseConfig, ActivityId, Level, RequestDamage, PropId, PropsCount)
  static constexpr auto References = "PropsConfig: PropId";
};

// World boss schedule.
struct WorldBossTimeConfig : BaseConfig {
  int32_t ActivityId = 0, Type = 0, Value = 0;
  List<int32_t> OpenTime, OverTime;
  FIELDS_OF(BaseConfig, ActivityId, Type, Value, OpenTime, OverTime)
};

// Peak arena robot entries.
struct PeakRobotConfig : BaseConfig {
  // LevelTaskId leads to a row of LevelTaskConfig, as MagicCircleId below does to
  // MagicCircleConfig.
  int32_t Level = 0, LevelTaskId = 0;
  std::string TaskDesc;
  int32_t Outward = 0, RoleType = 0;
  std::string AreaName;
  int32_t MagicCircleId = 0;
  // At 64 bits these can pass 2,147,483,647, the limit of int32_t. Code that copies them must keep
  // the width.
  int64_t Attack = 0, Hp = 0, Defense = 0, Speed = 0;
  float Stun = 0, Crit = 0, Combo = 0, Miss = 0, Counter = 0, SuckBlood = 0, AntStun = 0,
        AntCrit = 0, AntCombo = 0, AntMiss = 0, AntCounter = 0, AntSuckBlood = 0;
  int64_t Power = 0;
  FIELDS_OF(BaseConfig, Level, LevelTaskId, TaskDesc, Outward, RoleType, AreaName, MagicCircleId,
            Attack, Hp, Defense, Speed, Stun, Crit, Combo, Miss, Counter, SuckBlood, AntStun,
            AntCrit, AntCombo, AntMiss, AntCounter, AntSuckBlood, Power)
  static constexpr auto References =
      "LevelTaskConfig: LevelTaskId; MagicCircleConfig: MagicCircleId";
};

// Arena daily rewards by rank range.
struct PvPDailyRewardConfig : BaseConfig {
  List<int32_t> Rank, Props, PropsCount;
  FIELDS_OF(BaseConfig, Rank, Props, PropsCount)
  static constexpr auto References = "PropsConfig: Props";
};

// Arena weekly rewards by rank range.
struct PvPWeeklyRewardConfig : BaseConfig {
  List<int32_t> Rank, Props, PropsCount;
  // This is what the weekly row has beyond the daily one.
  int32_t Title = 0;  // a row of AppearanceConfig
  FIELDS_OF(BaseConfig, Rank, Props, PropsCount, Title)
  static constexpr auto References = "PropsConfig: Props; AppearanceConfig: Title";
};

// Peak arena matching.
struct PeakArenaConfig : BaseConfig {
  // MatchRobotId holds ids of PeakRobotConfig; References ties none of the other lists to a table.
  List<int32_t> Rand, MatchRobotId, MatchRankOne, MatchRankTwo, MatchRankThree, MatchRankFour,
      MatchRankFive;
  FIELDS_OF(BaseConfig, Rand, MatchRobotId, MatchRankOne, MatchRankTwo, MatchRankThree,
            MatchRankFour, MatchRankFive)
  static constexpr auto References = "PeakRobotConfig: MatchRobotId";
};
