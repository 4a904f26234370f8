#include "records/growth/Talent.h"

#include <array>

#include "engine/base/Texts.h"
#include "foundation/config/Companions.h"
#include "records/Lookup.h"

namespace {

// One of the four permanent bonuses in a talent's row.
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
List<TalentBonusData> ActiveBonuses(const Ptr<TalentConfig>& row, int32_t level, ValueOf valueOf) {
  List<TalentBonusData> active = kEmpty;
  if (!row) return active;
  auto bonuses = BonusesOf(*row);
  for (int32_t i = 0; i < int32_t(bonuses.size()) && i < level; ++i) {
    active.push_back({bonuses[i].type, valueOf(bonuses[i], i),
                      Texts::Get("CharacterAttributes", bonuses[i].name)});
  }
  return active;
}

}  // namespace

List<TalentBonusData> GetTalentBonuses(const Ptr<TalentConfig>& row, int32_t level) {
  return ActiveBonuses(row, level, [level](const Bonus& bonus, int32_t index) {
    return bonus.init + bonus.add * float((level - 1 - index) / 5);
  });
}

const Ptr<TalentConfig>& TalentDetail::GetConfig() const { return Lookup<TalentConfig>(ConfigId); }
List<TalentBonusData> TalentDetail::GetBonus() const {
  const float values[] = {PermanentBonus1Value, PermanentBonus2Value, PermanentBonus3Value,
                          PermanentBonus4Value};
  return ActiveBonuses(GetConfig(), Level,
                       [&](const Bonus&, int32_t index) { return values[index]; });
}

const Ptr<TalentCollectionConfig>& TalentCollection::GetConfig() const {
  return Lookup<TalentCollectionConfig>(ConfigId);
}
