#pragma once

#include "engine/base/Reflect.h"
#include "records/modes/Arena.h"

struct AssertUpdate;

namespace WorldBoss {
struct WorldBossRankData;
}  // namespace WorldBoss

namespace WorldBoss {

constexpr int32_t kRankType = 4;
constexpr int32_t kWheelLottery = 2;  // a row of LuckyConfig

struct WorldBossData {
  std::string RoleId;
  int32_t ChallengeTimes = 0;       // left
  int64_t Damage = 0;               // 0 before the first fight
  Map<int32_t, bool> DamageReward;  // taken, by target
  int32_t BuyTimes = 0;             // left
  int32_t CarouselNum = 0;
  Map<int32_t, int32_t> CarouselLimit;  // rare rewards already won, by item id
  int32_t BossId = 0;
  int64_t WorldBossDamage = 0;  // total, for the targets
  int32_t BossLeaveRemainingTime = 0, BossRemainingTime = 0;
  int32_t CarouselRemainingTime = 0;  // seconds
  List<Ptr<WorldBossRankData>> Top3;
  FIELDS(RoleId, ChallengeTimes, Damage, DamageReward, BuyTimes, CarouselNum, CarouselLimit, BossId,
         WorldBossDamage, BossLeaveRemainingTime, BossRemainingTime, CarouselRemainingTime, Top3)

  float _timeStamp = 0;  // game time of arrival; CarouselRemainingTime counts from it
};

struct WorldBossActivety {
  bool Status = false;  // open now
  int32_t ConfigId = 0;
  FIELDS(Status, ConfigId)
};

struct WorldBossRankData : PvPRankData {
  std::string ServerId, Date;
  int64_t Value = 0;  // damage
  int32_t Status = 0, Type = 0, Level = 0;
  FIELDS_OF(PvPRankData, ServerId, Date, Value, Status, Type, Level)
};

struct WorldBossSweepData {
  List<Ptr<AssertUpdate>> Assets;
  int64_t WorldBossDamage = 0;  // the new total
  FIELDS(Assets, WorldBossDamage)
};

}  // namespace WorldBoss
