#pragma once

#include "records/growth/Talent.h"

struct RoleGiftedData;

// Looks up the player's talents.
struct TalentData {
  static Ptr<TalentDetail> GetTalentDetail(int32_t talentId);  // none when the player lacks it
  static float GetCollectionBonus(BonusTypeEnum type);
};

// How many fragments of the talent the player owns.
int64_t GetFragmentCount(const TalentDetail& talent);
// Returns whether the fragments suffice to unlock or upgrade the talent.
bool IsTalentReady(int32_t talentId);
// The player's records, or empty ones while the server has sent none.
const Talent& GetTalents();
const RoleGiftedData& GetGiftedTalents();
