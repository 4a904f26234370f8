#pragma once

#include "engine/base/Reflect.h"

struct DungeonBonusAttributeData;

namespace LostCity {
struct FogMapItem;
}  // namespace LostCity

// Things placed on the lost-city map.
ENUM(MysteriousCityTypeEnum, None, KillMonster, NPCTalk, OpenChest, LockChest, RanReward,
     GrassBushes, MysteriousShop, Boss, NPCTalkNeedClue)

namespace LostCity {

struct MysteriousCityData {
  int32_t CurLevelId = 0, MaxLevelId = 0;
  List<List<int32_t>> Map;  // by row
  List<Ptr<FogMapItem>> Items;
  List<int32_t> CurPos;  // x and y
  int32_t LockBoxStep = 0, NPCClueStep = 0;
  List<int32_t> Bag;  // item ids
  int32_t LifeCount = 0, Rank = 0, Weather = 0, DayNight = 0;
  List<Ptr<DungeonBonusAttributeData>> Additions;  // taken
  List<Ptr<DungeonBonusAttributeData>> Temp;       // on offer
  List<int32_t> Buff;
  FIELDS(CurLevelId, MaxLevelId, Map, Items, CurPos, LockBoxStep, NPCClueStep, Bag, LifeCount, Rank,
         Weather, DayNight, Additions, Temp, Buff)
};

struct FogMapItem {
  int32_t Id = 0;
  MysteriousCityTypeEnum Type = {};
  int32_t ConfigId = 0;
  List<int32_t> Pos;    // x and y
  bool BoxKey = false;  // holds the key of the locked chest
  bool NpcClue = false;
  int64_t BattleValue = 0;
  Map<int32_t, int32_t> SellLimit;  // counts by goods id
  FIELDS(Id, Type, ConfigId, Pos, BoxKey, NpcClue, BattleValue, SellLimit)
};

}  // namespace LostCity

struct MysteriousCityRankData {
  std::string RoleId, RoleName;
  int32_t Level = 0, Stage = 0, DragonId = 0;
  int32_t MaxLevelId = 0;  // what is ranked
  int32_t Rank = 0, Avatar = 0, Outward = 0, AvatarFrame = 0, Bubble = 0, Title = 0, RoleType = 0,
          Arms = 0;
  FIELDS(RoleId, RoleName, Level, Stage, DragonId, MaxLevelId, Rank, Avatar, Outward, AvatarFrame,
         Bubble, Title, RoleType, Arms)
};

struct MysteriousCityRankDataResult {
  List<Ptr<MysteriousCityRankData>> RankData;
  Ptr<MysteriousCityRankData> SelfData;
  FIELDS(RankData, SelfData)
};
