#pragma once

#include "engine/base/Cell.h"
#include "engine/base/Reflect.h"

struct MiningResourceData;
struct TreasureNotification;
struct TreasureRewardDataList;
struct TreasureSenderReceiverData;

struct TreasureRewardData {
  List<Ptr<TreasureRewardDataList>> treasureRewardData;  // from level 1
  FIELDS(treasureRewardData)
};

struct TreasureRewardDataList {
  int32_t Level = 0, ExpRequired = 0, Ammount = 0;
  FIELDS(Level, ExpRequired, Ammount)
};

struct TresureMapInfo {
  std::string Type;  // item id
  int32_t Exp = 0;
  FIELDS(Type, Exp)
};

struct TreasureMapDataCollection {
  int32_t levelMap = 0, currentExp = 0, maxExp = 0;
  // Maps that each member received, by role id.
  Map<std::string, List<Ptr<TreasureNotification>>> notiList;
  // Counts by role id.
  Map<std::string, Ptr<TreasureSenderReceiverData>> senderMap, receiverMap, usedMap;
  FIELDS(levelMap, currentExp, maxExp, notiList, senderMap, receiverMap, usedMap)
};

struct TreasureNotification {
  int32_t type = 0;  // item id: 10908 small, 10909 medium, 10910 big
  std::string senderId;
  bool isReceive = false;  // used by the player
  FIELDS(type, senderId, isReceive)
};

struct TreasureSenderReceiverData {
  int32_t type1 = 0, type2 = 0, type3 = 0;  // small, medium and big maps
  FIELDS(type1, type2, type3)
};

struct MiningResourceDataCollection {
  List<Ptr<MiningResourceData>> Tiles;
  FIELDS(Tiles)
};

struct MiningResourceData {
  Cell Position;
  int32_t DragonScalePerMin = 0;
  int64_t Amount = 0;  // stored
  FIELDS(Position, DragonScalePerMin, Amount)
};
