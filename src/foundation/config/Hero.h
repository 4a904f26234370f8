/*
 * Describes the rows of the tables for player levels, ranks, monsters, appearances, fighters,
 * buffs and skills. They are plain data on top of BaseConfig, with the fields listed in FIELDS_OF
 * and, where present, the links to sprites, skeletons and items in References. CellPoint is the
 * exception: it is no row but the type of a field, with its own Parse and Print so that tables may
 * hold words in place of numbers.
 */
#pragma once

#include "foundation/config/BaseConfig.h"
#include "foundation/config/Enums.h"

// Player levels.
struct GameLevelConfig : BaseConfig {
  int32_t Level = 0;
  // 64 bits wide, since an int32_t ends at 2,147,483,647; keep sums and products of these in
  // int64_t too.
  int64_t PreviousExp = 0, TotalExp = 0, BaseHp = 0, BaseAttack = 0, BaseDefense = 0, BaseSpeed = 0;
  float AttackSpeed = 0;
  FIELDS_OF(BaseConfig, Level, PreviousExp, TotalExp, BaseHp, BaseAttack, BaseDefense, BaseSpeed,
            AttackSpeed)
};

// Description pop-up content.
struct GameLevelDescriptionContentConfig : BaseConfig {
  int32_t DescriptionType = 0;
  std::string key;
  // Each entry is treated as a sprite name by References, so ordinary text does not belong here.
  List<std::string> PicContent;
  FIELDS_OF(BaseConfig, DescriptionType, key, PicContent)
  static constexpr auto References = "sprite: PicContent";
};

// Rank-up stages.
struct LevelTaskConfig : BaseConfig {
  int32_t MaxLevel = 0;
  std::string NameKey;
  // Front and back views have separate lists, and both are linked as skeletons; the SkinName list
  // below is not.
  List<std::string> FrontSkeletonName, BackSkeletonName;
  int32_t JieDuan = 0;
  List<std::string> SkinName, TaskDescIcon;
  int32_t Stars = 0, Salary = 0;
  FIELDS_OF(BaseConfig, MaxLevel, NameKey, FrontSkeletonName, BackSkeletonName, JieDuan, SkinName,
            TaskDescIcon, Stars, Salary)
  static constexpr auto References =
      "skeleton: FrontSkeletonName BackSkeletonName; sprite: TaskDescIcon";
};

// Rank-up task list.
struct LevelTaskListConfig : BaseConfig {
  std::string TaskDesc;
  // TaskTypeEnum has no entry for "no task", so the zero given by {} cannot serve as a sign of an
  // unset type.
  TaskTypeEnum TaskType = {};
  FIELDS_OF(BaseConfig, TaskDesc, TaskType)
};

// Looks of the monsters on the battlefield.
struct MainMonsterConfig : BaseConfig {
  std::string MonsterSkeleton;
  // A list of scales, where SeniorMonsterConfig has a single float under the same name.
  List<float> MonsterScale;
  List<std::string> MonsterColor;
  List<float> MonsterHpY;
  int32_t ChapterNumber = 0;
  FIELDS_OF(BaseConfig, MonsterSkeleton, MonsterScale, MonsterColor, MonsterHpY, ChapterNumber)
  static constexpr auto References = "skeleton: MonsterSkeleton";
};

// Strength of the monsters on the battlefield.
struct MainMonsterAttConfig : BaseConfig {
  List<int64_t> CountRange;  // of kills
  int64_t BaseAttack = 0, BaseHp = 0;
  float AtkLevelBonus = 0, HpLevelBonus = 0;
  // The boss and senior groups repeat the four fields above under a prefix: attack and health as
  // 64-bit integers, their level bonuses as floats. Multiplying the two kinds gives a float, which
  // rounds large values.
  int64_t BossBaseAttack = 0, BossBaseHp = 0;
  float BossAtkLevelBonus = 0, BossHpLevelBonus = 0;
  int64_t SeniorBaseAttack = 0, SeniorBaseHp = 0;
  float SeniorAtkLevelBonus = 0, SeniorHpLevelBonus = 0;
  FIELDS_OF(BaseConfig, CountRange, BaseAttack, BaseHp, AtkLevelBonus, HpLevelBonus, BossBaseAttack,
            BossBaseHp, BossAtkLevelBonus, BossHpLevelBonus, SeniorBaseAttack, SeniorBaseHp,
            SeniorAtkLevelBonus, SeniorHpLevelBonus)
};

// Special monsters on the battlefield.
struct SeniorMonsterConfig : BaseConfig {
  // These ids point to PropsConfig; MonsterEffect below is not covered by References.
  List<int32_t> DropShow;
  std::string MonsterIcon, MonsterSkeleton, MonsterEffect;
  float MonsterScale = 0;
  List<float> MonsterHpY;
  FIELDS_OF(BaseConfig, DropShow, MonsterIcon, MonsterSkeleton, MonsterEffect, MonsterScale,
            MonsterHpY)
  static constexpr auto References =
      "PropsConfig: DropShow; sprite: MonsterIcon; skeleton: MonsterSkeleton";
};

// Appearance items (avatars, frames, outfits, weapons, titles).
struct AppearanceConfig : BaseConfig {
  int32_t Type = 0, AppearanceType = 0;
  List<std::string> Name, Icon, Border, FrontSkeletonName, BackSkeletonName, SkinName;
  std::string WeaponName;
  // A single integer here, while GoddessConfig has a list of texts under this name.
  int32_t UnlockNeeds = 0;
  std::string UnlockParameter;
  List<float> Attribute;
  // A text, although References links it to PropsConfig, so it cannot be used directly as an id.
  std::string LevelupCost;
  int32_t LastTime = 0;
  FIELDS_OF(BaseConfig, Type, AppearanceType, Name, Icon, Border, FrontSkeletonName,
            BackSkeletonName, SkinName, WeaponName, UnlockNeeds, UnlockParameter, Attribute,
            LevelupCost, LastTime)
  static constexpr auto References =
      "sprite: Icon Border; skeleton: FrontSkeletonName BackSkeletonName; PropsConfig: LevelupCost";
};

// Characters offered at character creation.
struct CreateRoleConfig : BaseConfig {
  std::string Icon, SkeletonName;
  // Numbers without names; their meaning depends on the position in the list, so the order
  // matters.
  List<float> TalentParameters;
  std::string TalentIcon, Race, RaceIcon;
  FIELDS_OF(BaseConfig, Icon, SkeletonName, TalentParameters, TalentIcon, Race, RaceIcon)
  static constexpr auto References = "sprite: Icon TalentIcon RaceIcon; skeleton: SkeletonName";
};

// A place in a table. Words where the numbers should be mean the origin.
struct CellPoint : Vec2 {};
// A text without a comma returns false and leaves the value as it was: "3" fails. With a comma it
// returns true, and "a,b" becomes the origin with a debug message.
bool Parse(std::string_view text, CellPoint& value);
std::string Print(const CellPoint& value);

// Fighter looks.
struct SkeletonPrefabConfig : BaseConfig {
  std::string PrefabName, SkeletonName;
  float Scale = 0;
  // PoisonScale and HealScale share the type of the positions, so words in their cells also read
  // as the origin, which is zero on both axes and not a scale of 1.
  CellPoint PrefabPos, HpBarPos, MissileStartPos, HitPos, DizzPos, PoisonPos, PoisonScale, HealPos,
      HealScale, CirclePos;
  int32_t AtkMode = 0;
  // Prefab names, which References leaves out; it links SkeletonName alone.
  std::string MissilePrefab, ExplosionPrefab;
  CellPoint MainDragonPos, MinorDragonPos;
  FIELDS_OF(BaseConfig, PrefabName, SkeletonName, Scale, PrefabPos, HpBarPos, MissileStartPos,
            HitPos, DizzPos, PoisonPos, PoisonScale, HealPos, HealScale, CirclePos, AtkMode,
            MissilePrefab, ExplosionPrefab, MainDragonPos, MinorDragonPos)
  static constexpr auto References = "skeleton: SkeletonName";
};

// Buff icons.
struct BuffConfig : BaseConfig {
  std::string BuffIcon;
  FIELDS_OF(BaseConfig, BuffIcon)
  static constexpr auto References = "sprite: BuffIcon";
};

// Skill buff icons.
struct SkillBuffConfig : BaseConfig {
  // Has the same field as BuffConfig but is a separate type, because heroTables tells its tables
  // apart by row type.
  std::string BuffIcon;
  FIELDS_OF(BaseConfig, BuffIcon)
  static constexpr auto References = "sprite: BuffIcon";
};

// Skill names, descriptions and skeletons.
struct SkillConfig : BaseConfig {
  // Of the three texts only SkeletonName is linked by References.
  std::string SkillName, SkillDesc, SkeletonName;
  FIELDS_OF(BaseConfig, SkillName, SkillDesc, SkeletonName)
  static constexpr auto References = "skeleton: SkeletonName";
};
