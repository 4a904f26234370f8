/*
 * Keeps the talents of the offline game and draws random ones. Stored talents go through the cache
 * in LocalDataManager, while a draw returns a separate new record that says how many fragments
 * were won and is neither cached nor saved here. Bonuses come from the config row and the level.
 */
#include "offline/LocalTalentData.h"

#include <fmt/format.h>

#include "data/DataManager.h"
#include "data/LocalSave.h"
#include "engine/base/Random.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Lookups.h"
#include "offline/LocalBattle.h"
#include "offline/LocalData.h"
#include "offline/LocalDataManager.h"
#include "records/Lookup.h"
#include "records/Player.h"

Ptr<LocalTalentData> LocalTalentData::GetTalentData(int32_t talentId) {
  // Assigning through this reference fills the cache, so later calls share one object.
  auto& talent = LocalDataManager::Instance().talents[talentId];
  if (!talent) talent = LocalSave::Load<LocalTalentData>(fmt::format("TalentData_{}", talentId));
  if (!talent) talent = New<LocalTalentData>(talentId);
  return talent;
}
void LocalTalentData::Save() const {
  LocalSave::Save(fmt::format("TalentData_{}", configId), *this);
}

Ptr<LocalTalentData> LocalTalentData::GetRandomTalentData() {
  // The groups go from common to rare. The first five weights draw one fragment from a group, the
  // last five a whole talent.
  static constexpr struct {
    int32_t first, last;
  } kGroups[] = {{10001, 10006}, {10007, 10009}, {10010, 10012}, {10013, 10014}, {10015, 10015}};
  // The first five weights sum to 0.8 and the last five to 0.2.
  static const List<float> weights{0.26f, 0.22f, 0.16f, 0.12f,  0.04f,
                                   0.09f, 0.06f, 0.03f, 0.015f, 0.005f};
  auto& draws = LocalDataManager::Instance().LocalData->GetTalentTotalTimes;
  size_t drawn;
  // At the limit the count starts again and the draw is restricted to indexes 8 and 9, which are
  // whole talents from the two rarest groups, the first with a chance of 65%.
  if (draws == MAX_TALENT_LOTTERY) {
    draws = 0;
    drawn = Random::Value() < 0.65f ? 8 : 9;
  } else {
    drawn = Utils::DrawByWeight(1, weights).at(0);
  }
  // Index 7 gives 7 % 5 = 2, the group from 10010 to 10012, and since 7 is not below 5 it yields
  // 30 fragments.
  auto group = kGroups[drawn % std::size(kGroups)];
  auto talent = New<LocalTalentData>(Random::Range(group.first, group.last + 1));
  talent->fragmentsToGet = drawn < std::size(kGroups) ? 1 : 30;
  return talent;
}

const Ptr<TalentConfig>& LocalTalentData::getConfig() { return Lookup(config, configId); }
int64_t LocalTalentData::getFragments() { return Player().GetPropsCount(getConfig()->FragmentId); }

List<TalentBonusData> LocalTalentData::GetBonus() { return GetTalentBonuses(getConfig(), level); }
void LocalTalentData::AddUpBonus(BonusAttributeData& sum) {
  for (auto& bonus : GetBonus()) sum.AddUpBonus(bonus.type, bonus.value);
}
