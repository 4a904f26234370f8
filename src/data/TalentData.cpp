#include "data/TalentData.h"

#include <fmt/format.h>

#include "data/Editing.h"
#include "data/LocalDataManager.h"
#include "data/LocalSave.h"
#include "data/local/LocalBattle.h"
#include "data/local/LocalData.h"
#include "engine/base/Random.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Lookups.h"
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
  return talent && GetFragmentCount(*talent) >= talent->UpgradeNeed;
}

const Talent& GetTalents() {
  static const Talent none;
  auto talents = PlayersTalents();
  return talents ? *talents : none;
}

const RoleGiftedData& GetGiftedTalents() {
  static RoleGiftedData none;
  auto& player = DataManager::Instance().ServerData;
  if (player && player->GiftedData) return *player->GiftedData;
  return none = {};  // without the tiers of an earlier call
}

void SetPaysFeathersWithGems(bool withoutAsking) {
  EditPlayer().IsUsedDiamondDefaultInCallGenie = withoutAsking;
}

// Talents of the local battles.

Ptr<TalentData> TalentData::GetTalentData(int32_t talentId) {
  auto& talent = LocalDataManager::Instance().talents[talentId];
  if (!talent) talent = LocalSave::Load<TalentData>(fmt::format("TalentData_{}", talentId));
  if (!talent) talent = New<TalentData>(talentId);
  return talent;
}
void TalentData::Save() const { LocalSave::Save(fmt::format("TalentData_{}", configId), *this); }

Ptr<TalentData> TalentData::GetRandomTalentData() {
  // The groups go from common to rare. The first five weights draw one fragment from a group, the
  // last five a whole talent.
  static constexpr struct {
    int32_t first, last;
  } kGroups[] = {{10001, 10006}, {10007, 10009}, {10010, 10012}, {10013, 10014}, {10015, 10015}};
  static const List<float> weights{0.26f, 0.22f, 0.16f, 0.12f,  0.04f,
                                   0.09f, 0.06f, 0.03f, 0.015f, 0.005f};
  auto& draws = LocalDataManager::Instance().LocalData->GetTalentTotalTimes;
  size_t drawn;
  if (draws == MAX_TALENT_LOTTERY) {
    draws = 0;
    drawn = Random::Value() < 0.65f ? 8 : 9;
  } else {
    drawn = Utils::DrawByWeight(1, weights).at(0);
  }
  auto group = kGroups[drawn % std::size(kGroups)];
  auto talent = New<TalentData>(Random::Range(group.first, group.last + 1));
  talent->fragmentsToGet = drawn < std::size(kGroups) ? 1 : 30;
  return talent;
}

const Ptr<TalentConfig>& TalentData::getConfig() { return Lookup(config, configId); }
int64_t TalentData::getFragments() { return Player().GetPropsCount(getConfig()->FragmentId); }

List<TalentBonusData> TalentData::GetBonus() { return GetTalentBonuses(getConfig(), level); }
void TalentData::AddUpBonus(BonusAttributeData& sum) {
  for (auto& bonus : GetBonus()) sum.AddUpBonus(bonus.type, bonus.value);
}
