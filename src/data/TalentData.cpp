/*
 * Answers questions about the player's talents from the state in DataManager. Lookups begin with a
 * check for a missing player or record and then give null, 0, false or an empty record, so screens
 * can ask before the state has come.
 */
#include "data/TalentData.h"

#include "data/Editing.h"
#include "foundation/config/Companions.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/GiftedTalents.h"

namespace {

Ptr<Talent> PlayersTalents() {
  auto& player = DataManager::Instance().ServerData;
  return player ? player->Talent : nullptr;
}

}  // namespace

Ptr<TalentDetail> TalentData::GetTalentDetail(int32_t talentId) {
  auto talents = PlayersTalents();
  return talents ? talents->AllTalents.Get(talentId) : nullptr;
}

float TalentData::GetCollectionBonus(BonusTypeEnum type) {
  if (auto talents = PlayersTalents()) {
    for (auto& collection : talents->Collections) {
      auto& row = collection->GetConfig();
      // The first collection of this type decides; the bonuses of several aren't added up.
      if (row && row->PermanentBonusType == type) return collection->BonusValue;
    }
  }
  return 0;
}

int64_t GetFragmentCount(const TalentDetail& talent) {
  auto& row = talent.GetConfig();
  return row ? Player().GetPropsCount(row->FragmentId) : 0;
}

bool IsTalentReady(int32_t talentId) {
  auto talent = TalentData::GetTalentDetail(talentId);
  // The order matters, as the later tests read the record. A talent without a record isn't ready,
  // however many fragments there are.
  return talent && !talent->IsAtHighestLevel() && GetFragmentCount(*talent) >= talent->UpgradeNeed;
}

const Talent& GetTalents() {
  static const Talent none;
  auto talents = PlayersTalents();
  // The reference lasts only as long as the state holds the record, so don't keep it.
  return talents ? *talents : none;
}

const RoleGiftedData& GetGiftedTalents() {
  static RoleGiftedData none;
  auto& player = DataManager::Instance().ServerData;
  if (player && player->GiftedData) return *player->GiftedData;
  return none = {};  // without the tiers of an earlier call
}
