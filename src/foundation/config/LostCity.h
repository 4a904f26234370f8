#pragma once

#include "foundation/config/BaseConfig.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Enums.h"
#include "foundation/config/MonsterRow.h"

// Lost-city expedition chapters.
struct MysteriousCityConfig : BaseConfig {
  int32_t Chapter = 0;
  List<int32_t> RewardItem, ItemCount;
  int32_t ResetId = 0;
  List<int32_t> EventType, EventCount;
  int32_t BossId = 0;
  float OtherAdd = 0;
  List<int32_t> LowMonsterId;
  FIELDS_OF(BaseConfig, Chapter, RewardItem, ItemCount, ResetId, EventType, EventCount, BossId,
            OtherAdd, LowMonsterId)
  static constexpr auto References =
      "PropsConfig: RewardItem; MysteriousMonsterConfig: BossId LowMonsterId";
};

// Lost-city monsters.
struct MysteriousMonsterConfig : MonsterRow {
  int32_t MonsterType = 0;
  List<std::string> Drop;
  float UIScale = 0;
  std::string AttributeType;
  FIELDS_OF(MonsterRow, MonsterType, Drop, UIScale, AttributeType)
  static constexpr auto References =
      "PropsConfig: Drop; skeleton: MonsterSkeleton; TalentConfig: BattleTalents; "
      "DragonGenieConfig: BattleDragon";
};

// Lost-city buffs.
struct MysteriousBuffConfig : DungeonTowerBuffConfig {
  FIELDS_OF(DungeonTowerBuffConfig)
};

// Lost-city chests.
struct MysteriousChestConfig : BaseConfig {
  int32_t ChestId = 0;
  List<int32_t> ChestItems, ItemCount;
  FIELDS_OF(BaseConfig, ChestId, ChestItems, ItemCount)
  static constexpr auto References = "PropsConfig: ChestItems";
};

// Lost-city locked chests.
struct MysteriousLockChestConfig : BaseConfig {
  int32_t LockChestId = 0;
  List<int32_t> ChestItems, ItemCount;
  FIELDS_OF(BaseConfig, LockChestId, ChestItems, ItemCount)
  static constexpr auto References = "PropsConfig: ChestItems";
};

// Lost-city factor.
struct MysteriousFactorConfig : BaseConfig {
  BonusTypeEnum BonusType = {};
  FIELDS_OF(BaseConfig, BonusType)
};

// Lost-city random rewards.
struct MysteriousRanRewardConfig : BaseConfig {
  int32_t RewardType = 0, ItemId = 0, ItemCount = 0, IsBeneficialBuff = 0, BuffType = 0;
  float BuffAddd = 0;
  int32_t RandomWeight = 0;
  FIELDS_OF(BaseConfig, RewardType, ItemId, ItemCount, IsBeneficialBuff, BuffType, BuffAddd,
            RandomWeight)
  static constexpr auto References = "PropsConfig: ItemId";
};

// Lost-city seek events.
struct MysteriousSeekConfig : BaseConfig {
  std::string NPCContent, RequireItem, DeliverContent;
  List<std::string> Rewards;
  FIELDS_OF(BaseConfig, NPCContent, RequireItem, DeliverContent, Rewards)
  static constexpr auto References = "PropsConfig: RequireItem Rewards";
};

// Lost-city merchant goods.
struct MysteriousShopConfig : BaseConfig {
  int32_t BusinessmanId = 0;
  List<int32_t> AssetId, AssetCount;
  int32_t BuyCostId = 0;
  List<int32_t> BuyCostCount, LimitCount;
  FIELDS_OF(BaseConfig, BusinessmanId, AssetId, AssetCount, BuyCostId, BuyCostCount, LimitCount)
  static constexpr auto References = "PropsConfig: AssetId BuyCostId";
};

// Lost-city talks.
struct MysteriousTalkConfig : BaseConfig {
  int32_t TalkId = 0;
  std::string NPCContent;
  List<std::string> Rewards;
  FIELDS_OF(BaseConfig, TalkId, NPCContent, Rewards)
  static constexpr auto References = "PropsConfig: Rewards";
};
