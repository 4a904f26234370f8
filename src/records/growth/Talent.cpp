#include "records/growth/Talent.h"

#include <fmt/format.h>

#include <array>

#include "data/DataManager.h"
#include "data/LocalDataManager.h"
#include "data/LocalSave.h"
#include "engine/base/Random.h"
#include "engine/base/Texts.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Lookups.h"
#include "records/LocalBattle.h"
#include "records/LocalData.h"
#include "records/Lookup.h"
#include "records/Player.h"

namespace {

// What a talent gives for good: one more bonus with each of its first four levels.
struct Bonus {
  BonusTypeEnum type;
  const std::string& name;
  float init, add;
};
std::array<Bonus, 4> BonusesOf(const TalentConfig& row) {
  return {{{row.PermanentBonus1Type, row.PermanentBonus1Desc, row.PermanentBonus1Init,
            row.PermanentBonus1Add},
           {row.PermanentBonus2Type, row.PermanentBonus2Desc, row.PermanentBonus2Init,
            row.PermanentBonus2Add},
           {row.PermanentBonus3Type, row.PermanentBonus3Desc, row.PermanentBonus3Init,
            row.PermanentBonus3Add},
           {row.PermanentBonus4Type, row.PermanentBonus4Desc, row.PermanentBonus4Init,
            row.PermanentBonus4Add}}};
}

template <class ValueOf>
List<TalentData::TalentBonusData> Active(const Ptr<TalentConfig>& row, int32_t level,
                                         ValueOf valueOf) {
  List<TalentData::TalentBonusData> active = kEmpty;
  if (!row) return active;
  auto bonuses = BonusesOf(*row);
  for (int32_t i = 0; i < int32_t(bonuses.size()) && i < level; ++i) {
    active.push_back({bonuses[i].type, valueOf(bonuses[i], i),
                      Texts::Get("CharacterAttributes", bonuses[i].name)});
  }
  return active;
}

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

const Ptr<TalentConfig>& TalentDetail::GetConfig() const { return Lookup<TalentConfig>(ConfigId); }
int64_t TalentDetail::GetFragmentCount() const {
  return Player().GetPropsCount(GetConfig()->FragmentId);
}
List<TalentData::TalentBonusData> TalentDetail::GetBonus() const {
  const float values[] = {PermanentBonus1Value, PermanentBonus2Value, PermanentBonus3Value,
                          PermanentBonus4Value};
  return Active(GetConfig(), Level, [&](const Bonus&, int32_t index) { return values[index]; });
}

const Ptr<TalentCollectionConfig>& TalentCollection::GetConfig() const {
  return Lookup<TalentCollectionConfig>(ConfigId);
}

// The local battles.

Ptr<TalentData> TalentData::GetTalentData(int32_t talentId) {
  static Map<int32_t, Ptr<TalentData>> loaded;
  auto& talent = loaded[talentId];
  if (!talent) talent = LocalSave::Load<TalentData>(fmt::format("TalentData_{}", talentId));
  if (!talent) talent = New<TalentData>(talentId);
  return talent;
}
void TalentData::Save() const { LocalSave::Save(fmt::format("TalentData_{}", configId), *this); }

Ptr<TalentData> TalentData::GetRandomTalentData() {
  // Talents from common to rare; first in single fragments, then in whole talents.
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

List<TalentData::TalentBonusData> TalentData::GetBonus() {
  // Each bonus grows with every fifth level from the one that gave it.
  return Active(getConfig(), level, [this](const Bonus& bonus, int32_t index) {
    return bonus.init + bonus.add * float((level - 1 - index) / 5);
  });
}
void TalentData::AddUpBonus(BonusAttributeData& sum) {
  for (auto& bonus : GetBonus()) sum.AddUpBonus(bonus.type, bonus.value);
}
