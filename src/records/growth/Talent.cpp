/*
 * Computes the state of a talent at a level, and keeps the player's talents and collections.
 * MakeTalent builds a whole record from a table row: skill level, skill values, permanent bonuses
 * and the price of the next level. AddMissing uses it to give talents that aren't obtained an
 * entry at level 0, so the presence of an entry doesn't mean ownership; a level above 0 does.
 * Collections compare their members' levels with a threshold taken from their own table.
 */
#include "records/growth/Talent.h"

#include <algorithm>
#include <array>

#include "engine/base/Texts.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/GlobalNumber.h"
#include "records/Lookup.h"

namespace {

constexpr int32_t kUnreachableThreshold = 999;
// The price row is this base plus the level: level 7 reads row 10007. The other number stands in
// when there is no next level to pay for.
constexpr int32_t kUpgradeRowOfLevelZero = 10000, kNeedAtHighestLevel = 9999;

// One of the four permanent bonuses in a talent's row.
struct Bonus {
  BonusTypeEnum type;
  // Refers to the text inside the table row, so a Bonus must not outlive its row.
  const std::string& name;
  float init, add;
};
// Puts the row's numbered columns into an array, so they can be walked by index in the order in
// which they open.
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

// Shared by the computed and the stored bonuses, which differ in where the value comes from. Level
// 2 gives the first two bonuses, level 0 none, and from level 4 on there are all four.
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

int64_t GemsForMissingFeathers(int32_t summons, int64_t feathers) {
  // With 7 feathers for 10 summons, 3 are paid for. Spare feathers don't make the price negative.
  return std::max<int64_t>(0, summons - feathers) * GlobalNumber(GlobalSetting::FeatherPrice);
}
int32_t GetSummonsPerCycle() { return GlobalNumber(GlobalSetting::FairySummonsPerCycle); }

int32_t GetSeatCounet(int32_t playerLevel) {
  // Counts the opening levels that are reached: 1 and 43 at level 50, which makes two seats.
  return int32_t(
      std::ranges::count_if(kTalentSeatLevels, [=](int32_t at) { return at <= playerLevel; }));
}

float GetBattleEffect(const TalentConfig& row, size_t index, int32_t skillLevel) {
  auto entryOf = [index](const List<float>& list) { return index < list.size() ? list[index] : 0; };
  // Skill level 1 is worth the initial value, as the additions start with level 2.
  return entryOf(row.BattleEffectInit) + entryOf(row.BattleEffectAdd) * float(skillLevel - 1);
}

int32_t Talent::GetLevel(int32_t id) const {
  auto talent = AllTalents.Get(id);
  return talent ? talent->Level : 0;
}

bool Talent::IsInBattle(int32_t id) const { return std::ranges::count(InBattleTalents, id) > 0; }

int32_t Talent::CountObtained() const {
  // Goes by level and not by the size of the map, which also holds the entries at level 0 from
  // AddMissing.
  return int32_t(std::count_if(AllTalents.begin(), AllTalents.end(),
                               [this](auto& entry) { return GetLevel(entry.first) > 0; }));
}

bool Talent::CanFillSeat(int32_t playerLevel) const {
  // The smaller of open seats and obtained talents is the limit. With two seats open and one
  // talent obtained, which is in battle already, the answer is no.
  return int32_t(InBattleTalents.size()) < std::min(GetSeatCounet(playerLevel), CountObtained());
}

int32_t Talent::CountAtLevel(const List<int32_t>& ids, int32_t leastLevel) const {
  return int32_t(
      std::ranges::count_if(ids, [&](int32_t id) { return GetLevel(id) >= leastLevel; }));
}

bool Talent::IsReady(const TalentCollection& collection) const {
  auto& members = collection.TalentIds;
  return size_t(CountAtLevel(members, collection.GetThreshold())) == members.size();
}

List<TalentBonusData> GetTalentBonuses(const Ptr<TalentConfig>& row, int32_t level) {
  return ActiveBonuses(row, level, [level](const Bonus& bonus, int32_t index) {
    // The whole-number division makes the steps. At level 7 the first bonus has 6 / 5 = 1
    // addition, the second 5 / 5 = 1 and the third 4 / 5 = 0. The index stays below the level, so
    // the count is never negative.
    return bonus.init + bonus.add * float((level - 1 - index) / kTalentLevelsPerSkillLevel);
  });
}

const Ptr<TalentConfig>& TalentDetail::GetConfig() const { return Lookup<TalentConfig>(ConfigId); }

// The skill's last level lacks the step that would bring another.
bool TalentDetail::IsAtHighestLevel() const {
  auto& row = GetConfig();
  // With a highest skill level of 10 this is level 49, where 1 + 49 / 5 already gives 10.
  return row && Level >= row->MaxLevel * kTalentLevelsPerSkillLevel - 1;
}

List<TalentBonusData> TalentDetail::GetBonus() const {
  // Must be in the same order as BonusesOf, since the index picks from both.
  const float values[] = {PermanentBonus1Value, PermanentBonus2Value, PermanentBonus3Value,
                          PermanentBonus4Value};
  return ActiveBonuses(GetConfig(), Level,
                       [&](const Bonus&, int32_t index) { return values[index]; });
}

const Ptr<TalentCollectionConfig>& TalentCollection::GetConfig() const {
  return Lookup<TalentCollectionConfig>(ConfigId);
}

int32_t TalentCollection::GetThreshold() const {
  auto& row = GetConfig();
  // The collection's level is the index of its next threshold: at level 0 the first entry applies,
  // and past the last one there is no next level.
  bool hasNext = row && size_t(Level) < row->MinTalentLevels.size();
  return hasNext ? row->MinTalentLevels[size_t(Level)] : kUnreachableThreshold;
}

// Entries that exist are left as they are, so calling this again changes nothing.
void Talent::AddMissing() {
  auto& tables = ConfigManager::Instance();
  for (auto& row : tables.GetList<TalentConfig>())
    if (!AllTalents.Get(row->Id)) AllTalents[row->Id] = MakeTalent(row, 0);
  for (auto& row : tables.GetList<TalentCollectionConfig>())
    if (!FirstWith(&TalentCollection::ConfigId, row->Id, Collections))
      Collections.push_back(New<TalentCollection>(row->Id, row->CollectionIds.Copy()));
}

Ptr<TalentDetail> MakeTalent(const Ptr<TalentConfig>& row, int32_t level) {
  // Levels 0 to 4 have skill level 1, and level 5 brings skill level 2. The id and level are set
  // here because IsAtHighestLevel reads both further down.
  auto talent = New<TalentDetail>(row->Id, level, 1 + level / kTalentLevelsPerSkillLevel);
  talent->BattleEffectValue = GetBattleEffect(*row, 0, talent->BattleEffectLevel);
  talent->BattleEffectValue1 = GetBattleEffect(*row, 1, talent->BattleEffectLevel);
  float* values[] = {&talent->PermanentBonus1Value, &talent->PermanentBonus2Value,
                     &talent->PermanentBonus3Value, &talent->PermanentBonus4Value};
  size_t place = 0;
  // The bonuses come in order without gaps, so those that aren't open yet keep their 0.
  for (auto& bonus : GetTalentBonuses(row, level)) *values[place++] = bonus.value;
  // The top level is settled before the look-up, as there is no further step to look for. A
  // missing row ends in the same fallback price.
  auto step = talent->IsAtHighestLevel()
                  ? nullptr
                  : Lookup<TalentUpgradeConfig>(kUpgradeRowOfLevelZero + level);
  talent->UpgradeNeed = step ? step->FragmentCount : kNeedAtHighestLevel;
  return talent;
}
