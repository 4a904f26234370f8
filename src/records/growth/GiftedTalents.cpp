/*
 * Works out what a player's talents allow and give. The pages spent in each tier decide which
 * tiers are open and, together with the talents' levels, which talents can still rise. Attribute
 * bonuses grow linearly with the level and are summed by type, and GetDerivedBonuses turns such
 * sums into four further fractions. The tiers are grouped from the GiftedConfig table on first use
 * and then kept in the record.
 */
#include "records/growth/GiftedTalents.h"

#include "engine/base/Utf8.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Lookup.h"

namespace {

constexpr int64_t kDefaultResetCost = 200;
constexpr float kBonusPerPoint = 0.005f;  // of strength, agility, wits and stamina

// The types that every summary holds.
constexpr struct {
  int32_t first, last;
} kSummedTypes[] = {{0, 25}, {50, 54}};

// A negative type marks a talent that uses BaseEffect and AddEffect, and it stays out of the
// attribute sums.
bool IsPassive(const GiftedConfig& row) { return int32_t(row.BonusType) < 0; }

}  // namespace

int32_t RoleGiftedData::GetGiftedLevel(int32_t id) const {
  auto talent = AllGifted.Get(id);
  return talent ? talent->Level : 0;
}

bool RoleGiftedData::IsTierOpen(int32_t tier, int32_t needed) const {
  // With 30 needed, tier 3 opens once CostCount holds 30 for tier 2. Tier 1 has none above it.
  return tier <= 1 || GetLevelCostNum(tier - 1) >= needed;
}

bool RoleGiftedData::CanRise(const GiftedConfig& row) const {
  return IsTierOpen(row.GiftedLevel, row.NeedNum) && GetGiftedLevel(row.Id) < row.MaxLevel &&
         GetLevelCostNum(row.GiftedLevel) < row.CostMax;
}

bool RoleGiftedData::IsAtFrontier(const GiftedConfig& row) const {
  int32_t next = row.GiftedLevel + 1;
  // The next tier's own NeedNum decides whether it is open. After the last tier nothing is found,
  // so there CanRise alone decides.
  auto below = FirstWith(&RoleConfigsData::GiftedLevel, next, GetRoleConfigsData());
  return CanRise(row) && !(below && IsTierOpen(next, below->NeedNum));
}

Map<BonusTypeEnum, float> RoleGiftedData::GetCardsBonusTypeSumValues() const {
  Map<BonusTypeEnum, float> sums;
  for (auto& [id, talent] : AllGifted) {
    auto& row = Lookup<GiftedConfig>(id);
    if (talent && talent->Level > 0 && row && !IsPassive(*row))
      sums[row->BonusType] += GetBonusFloatValue(talent->Level, row);
  }
  // Adding 0 creates a missing type and leaves a sum from the loop above unchanged.
  for (auto [first, last] : kSummedTypes)
    for (int32_t type = first; type <= last; ++type) sums[BonusTypeEnum(type)] += 0;
  return sums;
}

const List<Ptr<RoleConfigsData>>& RoleGiftedData::GetRoleConfigsData() const {
  if (RoleConfigsDataList.IsNone()) RoleConfigsDataList = GetRoleConfigsDataList();
  return RoleConfigsDataList;
}

int32_t RoleGiftedData::GetGiftedListLevel(int32_t id) {
  auto& row = Lookup<GiftedConfig>(id);
  return row ? row->GiftedLevel : 0;
}

List<Ptr<RoleConfigsData>> RoleGiftedData::GetRoleConfigsDataList() {
  List<Ptr<RoleConfigsData>> tiers = kEmpty;
  auto& rows = ConfigManager::Instance().GetList<GiftedConfig>();
  // The last row supplies the highest tier, so the table must end with it; rows of a higher tier
  // placed earlier would be left out.
  int32_t count = rows.empty() ? 0 : rows.back()->GiftedLevel;
  for (int32_t tier = 1; tier <= count; ++tier) {
    List<Ptr<GiftedConfig>> members;
    for (auto& row : rows)
      if (row->GiftedLevel == tier) members.push_back(row);
    if (!members.empty())
      tiers.push_back(
          New<RoleConfigsData>(members[0]->CostMax, members[0]->NeedNum, tier, members));
  }
  return tiers;
}

float RoleGiftedData::GetBonusFloatValue(int32_t level, const Ptr<GiftedConfig>& row) {
  if (level < 1 || !row) return 0;
  // Level 1 gives the base alone: a base of 0.02 and a step of 0.01 make 0.04 at level 3.
  return IsPassive(*row) ? row->BaseEffect + row->AddEffect * float(level - 1)
                         : row->BaseAttribute + row->AddAttribute * float(level - 1);
}

std::string RoleGiftedData::GetBonusValue(int32_t level, const Ptr<GiftedConfig>& row) {
  float value = GetBonusFloatValue(level, row);
  // From 1 upwards the fraction is cut off, so 12.7 is shown as 12; smaller values are shown as
  // percentages.
  return value >= 1 ? Utils::NumberToString(int64_t(value)) : FloatExtensions::ToPercentage(value);
}

std::array<float, 4> RoleGiftedData::GetDerivedBonuses(const Map<BonusTypeEnum, float>& sums) {
  using enum BonusTypeEnum;
  auto derive = [&](BonusTypeEnum one, BonusTypeEnum other) {
    // Sums of 100 and 60 give 0.005 * 160 = 0.8.
    return kBonusPerPoint * (sums.Get(one) + sums.Get(other));
  };
  return {derive(Strength, Intelligence), derive(Strength, Bodily), derive(Agile, Bodily),
          derive(Agile, Intelligence)};
}

// The setting reads "item:count".
AssertUpdate RoleGiftedData::GetResetCost() {
  std::string setting = TextAt(GlobalTexts(GlobalSetting::GiftedResetPrice), 1);
  size_t colon = setting.find(':');
  // Without a colon there is no pair to split, so the default count is returned with id 0.
  if (colon == std::string::npos) return {0, kDefaultResetCost};
  AssertUpdate cost;
  Utf8::ParseNumber(setting.substr(0, colon), cost.Id);
  Utf8::ParseNumber(setting.substr(colon + 1), cost.Count);
  return cost;
}
