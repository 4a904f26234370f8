/*
 * Describes the rows of the guild tables: bosses, challenge levels, tasks, levels, rewards and the
 * guild-war map. The structs are plain data on top of BaseConfig and have no methods of their own.
 * FIELDS_OF lists their fields, and References, where present, names those that point to
 * PropsConfig or a skeleton.
 */
#pragma once

#include "foundation/config/BaseConfig.h"

// Guild boss levels.
struct UnionBossConfig : BaseConfig {
  // Constants of the type and not fields of a row, so they are left out of FIELDS_OF and are the
  // same for all bosses.
  static constexpr int32_t kPersonalRankType = 5, kGuildRankType = 6;

  int32_t LevelNum = 0;
  std::string Name;
  List<int32_t> KillRewardItem, KillRewardItemCount;
  // A single drop with its own probability, apart from the list of kill rewards above.
  int32_t DropItem = 0, DropItemCount = 0;
  float DropProbability = 0;
  std::string MonsterSkeleton;
  float UIScale = 0;
  // An int32_t ends at 2,147,483,647; the wider type leaves room for more, and sums or differences
  // of it need int64_t as well.
  int64_t Hp = 0;
  // A float holds whole numbers exactly only up to 16,777,216, so larger attack values may be
  // rounded.
  float Attack = 0, AntStun = 0, AntCrit = 0, AntCombo = 0, AntMiss = 0, AntCounter = 0,
        AntSuckBlood = 0;
  FIELDS_OF(BaseConfig, LevelNum, Name, KillRewardItem, KillRewardItemCount, DropItem,
            DropItemCount, DropProbability, MonsterSkeleton, UIScale, Hp, Attack, AntStun, AntCrit,
            AntCombo, AntMiss, AntCounter, AntSuckBlood)
  static constexpr auto References =
      "PropsConfig: KillRewardItem DropItem; skeleton: MonsterSkeleton";
};

// Guild challenge (trial) levels.
struct UnionChallengeLevelConfig : BaseConfig {
  int32_t Chapter = 0, LevelNum = 0;
  List<int32_t> KillRewardItem, KillRewardItemCount;
  int32_t HarmRewardItem = 0, HarmRewardItemCount = 0, HpBarCount = 0;
  // References covers the skeleton but not the prefab.
  std::string MonsterPrefab, MonsterSkeleton;
  float UIScale = 0, BattleScale = 0;
  int32_t MonsterAtkMode = 0;
  int64_t Hp = 0;
  float Attack = 0, AntStun = 0, AntCrit = 0, AntCombo = 0, AntMiss = 0, AntCounter = 0,
        AntSuckBlood = 0;
  FIELDS_OF(BaseConfig, Chapter, LevelNum, KillRewardItem, KillRewardItemCount, HarmRewardItem,
            HarmRewardItemCount, HpBarCount, MonsterPrefab, MonsterSkeleton, UIScale, BattleScale,
            MonsterAtkMode, Hp, Attack, AntStun, AntCrit, AntCombo, AntMiss, AntCounter,
            AntSuckBlood)
  static constexpr auto References =
      "PropsConfig: KillRewardItem HarmRewardItem; skeleton: MonsterSkeleton";
};

// Guild tasks.
struct UnionTaskConfig : BaseConfig {
  // Adds no fields, so a row carries just what BaseConfig gives it.
  FIELDS_OF(BaseConfig)
};

// Guild-war map dragon names.
struct DezariDozerorDragonNameConfig : BaseConfig {
  // The second field is called LocalizedName here but NameLocalized in
  // DezariDozerorObjectiveConfig.
  std::string Name, LocalizedName;
  FIELDS_OF(BaseConfig, Name, LocalizedName)
};

// Guild-war map guild colours and highlight art.
struct DezariDozerorMapConfig : BaseConfig {
  // The two paths and the colour are plain texts; this type declares no References for them.
  std::string BigMapGuildHighlightPath, MiniMapGuildColor, MiniMapGuildHighlightPath;
  FIELDS_OF(BaseConfig, BigMapGuildHighlightPath, MiniMapGuildColor, MiniMapGuildHighlightPath)
};

// Guild-war map objectives.
struct DezariDozerorObjectiveConfig : BaseConfig {
  std::string Name;
  int32_t NpcCount = 0, NpcEnergy = 0, MaxEnergy = 0, Score = 0, DragonScalePerMin = 0,
          DefenderDisplayCount = 0;
  std::string NameLocalized;
  FIELDS_OF(BaseConfig, Name, NpcCount, NpcEnergy, MaxEnergy, Score, DragonScalePerMin,
            DefenderDisplayCount, NameLocalized)
};

// Guild challenge damage achievements.
struct UnionChallengeAchConfig : BaseConfig {
  // As wide as the Hp of a challenge level, so a damage total can be compared with it without
  // narrowing.
  int64_t DamageSum = 0;
  List<int32_t> DamReward, DamRewardCount;
  FIELDS_OF(BaseConfig, DamageSum, DamReward, DamRewardCount)
  static constexpr auto References = "PropsConfig: DamReward";
};

// Guild daily activity rewards.
struct UnionDailyActivityConfig : BaseConfig {
  int32_t RequestActivity = 0;
  List<int32_t> PropsIds, PropsCount;
  FIELDS_OF(BaseConfig, RequestActivity, PropsIds, PropsCount)
  static constexpr auto References = "PropsConfig: PropsIds";
};

// Guild levels.
struct UnionLevelConfig : BaseConfig {
  // The experience fields are int32_t here, while GameLevelConfig uses int64_t for the same names.
  int32_t Level = 0, PreviousExp = 0, TotalExp = 0, MaxMemberCount = 0;
  FIELDS_OF(BaseConfig, Level, PreviousExp, TotalExp, MaxMemberCount)
};

// Guild-war map buffs.
struct DezariDozerorBuffConfig : BaseConfig {
  std::string Name;
  FIELDS_OF(BaseConfig, Name)
};
