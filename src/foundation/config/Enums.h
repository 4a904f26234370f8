#pragma once

#include "engine/base/Reflect.h"

// Attribute and bonus types.
ENUM(BonusTypeEnum, Attack, Hp, Defense, Speed, Crit, Combo, Counter, Stun, SuckBlood, Miss,
     AntCrit, AntCombo, AntCounter, AntStun, AntSuckBlood, AntMiss, IncreaseHeal,
     IncreaseCritDemage, ReduceCritDemage, FinalIncreaseDemage, FinalReduceDemage, IncreaseSprite,
     ReduceSprite, ReduceHeal, FightAttr, AntAttr, Strength = 50, Agile, Intelligence, Bodily)

// Equipment element, one per equipment slot.
ENUM(ElementTypeEnum, Weapon, Shield, Helmet, Clothes, Shoe, Necklace, Bracers, Sash, Glove, Ring,
     Soul, Totem)

// Skill kind of DragonGenieConfig.
ENUM(DragonSkillTypeEnum, Damage, Recovery, DamageStun, DamageStunRecovery, DamageStunMore,
     DamageSteal)

// Quest and task kinds.
ENUM(TaskTypeEnum, MainLevel, PvPTimes, SellEquipmentTimes, SellEquipmentGolds, BuildEquipmentTimes,
     MainStage, AdventureLevel, BuildEquipmentLevel, QualityEquipmentCount, StaffCount,
     CollectResTimes, CollectOtherResTimes, ResDungeonLevel, GenieDungeonTimes, GenieCatchTimes,
     GenieUpgradeTimes, GenieDevourTimes, TalentGetTimes, ActiveTalentCount, TalentUpgradeTimes,
     AdventureEnterTimes, CircleUpgradeTime, IsDragonOn, CreatOrEnterUnion, GoddessGiftCost,
     SailTimes, DragonSoulGetTimes, DungeonLevel, DungeonTimes, ShareTimes, KillMonsterTimes,
     GiftedUpgradeTime, UseActiveSkills, ExcavateTimes, ShovelTimes, LuckyTimes, BattleTalentCount,
     UnlockArea = 101, ProfitTimes, UnlockPositionCount, CollectionCount, ObtainCount,
     UnlockHighSlope, UnlockChaos, UnlockWaterfall, UnlockVolcano, PropsConsume10010 = 201,
     SymbolGetTimes, OpenMiningResources = 301, DezariDozerorEvent)

// Badge ids of the badge tree.
ENUM(EBadgeIDEnum, NONE, OpenServer_RECHARGE_DAY_Finish = 51,
     OpenServer_RECHARGE_MONEY_Finish = 601, RECHARGE_DAY_REWARD = 7, RECHARGE_MONEY_REWARD,
     WARORDER_REWARD = 10, WARORDER_TASK, WARORDER_GIFT_DAILY = 13, WARORDER_GIFT_REWARD, PREVIEW,
     FUND_LEVEL = 20, FUND_ADVENTURE, FUND_TREASURE, FUND_DUNGEON, EMAIL = 25,
     STORE_GIFT_DAILY = 30, STORE_GIFT_BUFFET, STORE_CARD_DAY, STORE_CARD_FOREVER,
     TERRITORY_SEA_CHALLENGE = 55, TERRITORY_SEA_NUM, Territory_Sea_Fairy_Unlock,
     ADVENTURE_REWARD = 60, UNION_CHALLENGE_INSPIRE, UNION_CHALLENGE_NUM, UNION_CHALLENGE_REWARD,
     UNION_CHALLENGE_DAMAGE_REWARD, UNION_ASSISTANCE, UNION_TASK_REWARD, UNION_ACTIVITY_REWARD,
     UNION_TRADER, UNION_APPLIES, Union_Store, OPEN_SERVER_HOLIDAY_PACK = 87,
     OPEN_SERVER_HOLIDAY_EXCHANGE, OPEN_SERVER_HOLIDAY_TRAIL_TASK_FINISHED,
     OPEN_SERVER_HOLIDAY_TRAIL_TARGET_FINISHED, OpenServer_Genie_Task = 8231,
     OpenServer_Genie_Recharge = 8233, OpenServer_Genie_Pack, OpenServer_Dragon_Pack = 8244,
     OpenServer_Dragon_Place_Get = 82421, OpenServer_Dragon_Place_FastGet,
     OpenServer_Dragon_Place_Empty, OpenServer_Dragon_Task_Activity = 82411,
     OpenServer_Dragon_Task_Collection, WARORDER_CHECKIN = 91, ActivityFund_JINSHENG = 24,
     Union_Shop_Buy = 701, Supply_Stone = 6601, Supply_Dragon, Supply_Minecaves, Supply_Genie,
     Supply_Fairy, DailyCharge_Free = 10086, DragonKingdom_Feats = 8263, DragonKingdom_Bets,
     DragonKingdom_TopUp, DragonKingdom_Pack, DragonKingdom_Spoils_Mines = 82671,
     DragonKingdom_Spoils_Maps)
