#pragma once

#include "engine/base/Reflect.h"

struct CollectablePropsConfig;
struct CollectedResource;
struct CollectionAppearanceData;
struct CollectionData;
struct CollectionLog;
struct StaffBuyCost;

struct ResCollectionData {
  std::string OwnerId;  // whose bay it is
  std::string OwnerName;
  float Speed = 0;
  int32_t CollectFatigue = 0;                       // gathered today
  List<int32_t> FatigueConfig;                      // thresholds
  float CollectSpeed = 0;                           // after fatigue
  List<Ptr<CollectedResource>> CollectedResources;  // not yet taken
  List<Ptr<CollectionData>> CollectingResource;     // where the player's sailors work, in any bay
  Map<int32_t, Ptr<CollectionData>> Collections = kEmpty;  // by position
  int32_t TotalStaffCount = 0, WorkingStaffCount = 0;
  List<Ptr<CollectionLog>> Log;
  Ptr<::StaffBuyCost> StaffBuyCost;  // of the next sailor
  int32_t MaxStaffCount = 0, RoleType = 0, Avatar = 0, Outward = 0, AvatarFrame = 0, Arms = 0,
          Bubble = 0, Title = 0, Stage = 0;
  FIELDS(OwnerId, OwnerName, Speed, CollectFatigue, FatigueConfig, CollectSpeed, CollectedResources,
         CollectingResource, Collections, TotalStaffCount, WorkingStaffCount, Log, StaffBuyCost,
         MaxStaffCount, RoleType, Avatar, Outward, AvatarFrame, Arms, Bubble, Title, Stage)
  const std::string& RowId() const { return OwnerId; }
};

struct CollectionData {
  std::string Id;
  int32_t Index = 0;    // position in the bay
  std::string OwnerId;  // whose bay it is
  int32_t ConfigId = 0;
  std::string LeftPlayerId;  // who came first
  std::string LeftPlayerName;
  int32_t LeftStaffCount = 0;
  float LeftSpeed = 0;
  Ptr<CollectionAppearanceData> LeftAppearance;
  std::string RightPlayerId;  // who contests it
  std::string RightPlayerName;
  int32_t RightStaffCount = 0;
  float RightSpeed = 0;
  Ptr<CollectionAppearanceData> RightAppearance;
  int32_t Direction = 0;  // below 0 it moves to the left side, above 0 to the right
  float Progress = 0;
  int64_t StartTime = 0;  // Unix milliseconds
  int32_t NeedTime = 0;   // milliseconds
  bool IsFinish = false;
  FIELDS(Id, Index, OwnerId, ConfigId, LeftPlayerId, LeftPlayerName, LeftStaffCount, LeftSpeed,
         LeftAppearance, RightPlayerId, RightPlayerName, RightStaffCount, RightSpeed,
         RightAppearance, Direction, Progress, StartTime, NeedTime, IsFinish)
  const std::string& RowId() const { return Id; }

  const Ptr<CollectablePropsConfig>& getConfig() const;
};

struct CollectionAppearanceData {
  int32_t RoleType = 0, Avatar = 0, Outward = 0, AvatarFrame = 0, Arms = 0, Bubble = 0, Title = 0,
          Stage = 0;
  FIELDS(RoleType, Avatar, Outward, AvatarFrame, Arms, Bubble, Title, Stage)
};

struct CollectedResource {
  int32_t ResAssertId = 0, ResCount = 0;
  FIELDS(ResAssertId, ResCount)
};

struct ResourceSnatchList {
  List<Ptr<ResCollectionData>> NearByRes;  // nearby bays
  List<Ptr<ResCollectionData>> EnemyRes;   // of players who snatched from the player
  FIELDS(NearByRes, EnemyRes)
};

struct CollectionLog {
  int64_t Time = 0;
  std::string GetRewardPlayerId, GetRewardPlayerName, OwnerId;
  int32_t ConfigId = 0, RoleType = 0, Avatar = 0, Outward = 0, AvatarFrame = 0, Arms = 0,
          Bubble = 0, Title = 0;
  FIELDS(Time, GetRewardPlayerId, GetRewardPlayerName, OwnerId, ConfigId, RoleType, Avatar, Outward,
         AvatarFrame, Arms, Bubble, Title)
  int64_t RowId() const { return Time; }
};

struct StaffBuyCost {
  int32_t PropsId = 0, Count = 0;
  FIELDS(PropsId, Count)
};
