#pragma once

#include "engine/base/Reflect.h"

struct AssertUpdate;
struct FairyDetail;

struct FairyData {
  int32_t TravelCount = 0, MaxTravel = 0;  // world tours
  int64_t AddRemainTime = 0;               // until the next tour is added
  Map<int32_t, Ptr<FairyDetail>> Fairies;
  Map<std::string, float> Bonus;  // by bonus name
  std::string Level;
  FIELDS(TravelCount, MaxTravel, AddRemainTime, Fairies, Bonus, Level)
};

struct FairyDetail {
  int32_t ConfigId = 0, Level = 0, Exp = 0, MaxExp = 0, TalentType1 = 0, TalentType2 = 0;
  float TalentValue1 = 0, TalentValue2 = 0;
  int32_t ChallengeIndex = 0;
  bool IsUnlock = false;   // collected
  bool CanUnlock = false;  // the condition is met
  int32_t UnlockTargetValue = 0;
  int64_t AddRemainTime = 0;
  FIELDS(ConfigId, Level, Exp, MaxExp, TalentType1, TalentType2, TalentValue1, TalentValue2,
         ChallengeIndex, IsUnlock, CanUnlock, UnlockTargetValue, AddRemainTime)
};

struct FairyTravelResult {
  int32_t TargetId = 0;
  List<Ptr<AssertUpdate>> Assets;
  int64_t AddRemainTime = 0;  // until the next tour is added
  FIELDS(TargetId, Assets, AddRemainTime)
};
