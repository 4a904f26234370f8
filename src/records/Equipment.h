#pragma once

#include "engine/base/Reflect.h"

class Image;
struct DragonQualityConfig;
struct EquipmentConfig;

struct EquipmentData {
  std::string Id;
  int32_t Index = 0;  // slot
  int32_t ConfigId = 0;
  int64_t Hp = 0, Defense = 0, Attack = 0, Speed = 0;
  int32_t Level = 0;
  int32_t Quality = 0;          // quality grade, from 1
  int32_t SecondaryIndex = -1;  // its row is SecondaryIndex + 10001; -1 for none
  float SecondaryValue = 0;
  std::string SecondaryIcon, SecondaryDesc;
  int32_t TertiaryIndex = -1;  // its row is TertiaryIndex + 10001; -1 for none
  float TertiaryValue = 0;
  std::string TertiaryIcon, TertiaryDesc;
  float Crit = 0, Combo = 0, Counter = 0, Stun = 0, SuckBlood = 0, Miss = 0, AntCrit = 0,
        AntCombo = 0, AntCounter = 0, AntStun = 0, AntSuckBlood = 0, AntMiss = 0;
  int64_t BattleValue = 0;
  int32_t Gold = 0, Exp = 0;  // paid when it is sold
  FIELDS(Id, Index, ConfigId, Hp, Defense, Attack, Speed, Level, Quality, SecondaryIndex,
         SecondaryValue, SecondaryIcon, SecondaryDesc, TertiaryIndex, TertiaryValue, TertiaryIcon,
         TertiaryDesc, Crit, Combo, Counter, Stun, SuckBlood, Miss, AntCrit, AntCombo, AntCounter,
         AntStun, AntSuckBlood, AntMiss, BattleValue, Gold, Exp)

  std::string SkeletonName;
  Ptr<EquipmentConfig> config;
  Ptr<DragonQualityConfig> qualityConfig;

  const Ptr<EquipmentConfig>& getConfig();
  const Ptr<DragonQualityConfig>& getQualityConfig();
  const std::string& GetSkeletonName();
  // The piece's icons and names, which depend on its quality.
  std::string getIconBgQuality();
  std::string getEqiuoNameByQuality();
  std::string getQualityName();
  const std::string& getQualityBgName();
  const std::string& getNameBackgroundName();
  const std::string& getAnimBgName();
  int32_t getIconBgQualityStars();
  Color getQualityColor();
  Color getQualityDropColor() { return getQualityColor(); }
  std::string getElementIconName() const { return ""; }  // pieces have no element
  const std::string& getSecondaryDesc() const { return SecondaryDesc; }
  const std::string& getTertiaryDesc() const { return TertiaryDesc; }
  std::string getOpenName() const;  // the animation of its opening

  void setSecondaryIcon(Image* image) const;
  void setTertiaryIcon(Image* image) const;
};

struct SellEquipmentData {
  std::string Id;
  int32_t Gold = 0, Exp = 0;
  FIELDS(Id, Gold, Exp)
};

struct BuildingDeviceUpgrade {
  int64_t BuildingDeviceUpgradeStartTime = 0, BuildingDeviceUpgradeNeedTime = 0,
          BuildingDeviceNextAdTime = 0;
  FIELDS(BuildingDeviceUpgradeStartTime, BuildingDeviceUpgradeNeedTime, BuildingDeviceNextAdTime)
};
