#pragma once

#include "engine/base/Reflect.h"

struct AttributeInfo;
struct CircleAttribute;
struct DragonDetail;
struct DragonSoulItemData;
struct DragonSoulSkillData;
struct DragonSoulUpgradeCostData;
struct EquipmentData;
struct RoleDetailDragonSoulData;
struct RoleDetailRuneStonesData;
struct TalentDetail;

struct RoleDetailInfoData {
  std::string RoleId, Name;
  int32_t Level = 0, Stage = 0, UnionLevel = 0, UnionLogo = 0;
  std::string UnionName;
  int32_t UnionCurCount = 0, UnionMaxCount = 0;
  Map<int32_t, Ptr<EquipmentData>> Equipments;  // by slot
  Ptr<::AttributeInfo> AttributeInfo;
  Ptr<DragonDetail> MainDragon, CoopDragon;
  int32_t BattleCircleId = 0, CircleLevel = 0, CircleStar = 0;
  Ptr<::CircleAttribute> CircleAttribute;
  float CircleSpecifyAnt = 0, CircleAnt = 0;
  List<Ptr<TalentDetail>> Talents;
  Ptr<RoleDetailDragonSoulData> DragonSoul;
  Map<std::string, Ptr<RoleDetailRuneStonesData>> Symbols;  // by slot
  int32_t RoleType = 0, Avatar = 0, Outward = 0, AvatarFrame = 0, Arms = 0, Bubble = 0, Title = 0;
  std::string ServerName, Area;
  FIELDS(RoleId, Name, Level, Stage, UnionLevel, UnionLogo, UnionName, UnionCurCount, UnionMaxCount,
         Equipments, AttributeInfo, MainDragon, CoopDragon, BattleCircleId, CircleLevel, CircleStar,
         CircleAttribute, CircleSpecifyAnt, CircleAnt, Talents, DragonSoul, Symbols, RoleType,
         Avatar, Outward, AvatarFrame, Arms, Bubble, Title, ServerName, Area)

  std::string ShowRoleId() const;  // as players see it
};

struct CircleAttribute {
  int32_t BaseHp = 0, BaseAttack = 0, BaseDefense = 0, BaseSpeed = 0;
  FIELDS(BaseHp, BaseAttack, BaseDefense, BaseSpeed)
};

struct RoleDetailDragonSoulData {
  std::string RoleId;
  int32_t Level = 0;
  int64_t TotalExp = 0;
  int32_t Arousal = 0;
  Ptr<DragonSoulUpgradeCostData> Props;
  List<Ptr<::DragonSoulSkillData>> DragonSoulSkillData;
  List<Ptr<DragonSoulItemData>> Parts;
  Ptr<DragonSoulItemData> Temp;
  Map<std::string, float> AttributeInfo;  // by attribute name
  FIELDS(RoleId, Level, TotalExp, Arousal, Props, DragonSoulSkillData, Parts, Temp, AttributeInfo)
};

struct RoleDetailRuneStonesData {
  int32_t SymbolId = 0, Level = 0, Star = 0;
  float BattleEffectValue0 = 0, BattleEffectValue1 = 0;
  int32_t BaseHp = 0, BaseAttack = 0, BaseDefense = 0;
  List<int32_t> Inscripts;  // configuration ids
  FIELDS(SymbolId, Level, Star, BattleEffectValue0, BattleEffectValue1, BaseHp, BaseAttack,
         BaseDefense, Inscripts)
};
