#pragma once

#include <array>

#include "engine/base/Reflect.h"
#include "foundation/config/Enums.h"

struct AssertUpdate;
struct GiftedConfig;
struct GiftedDetail;
struct RoleConfigsData;

struct RoleGiftedData {
  Map<int32_t, Ptr<GiftedDetail>> AllGifted;
  Map<int32_t, int32_t> CostCount;  // spent, by tier
  FIELDS(AllGifted, CostCount)

  int32_t GetGiftedLevel(int32_t id) const;  // 0 for a talent that isn't active
  int32_t GetLevelCostNum(int32_t tier) const { return tier > 0 ? CostCount.Get(tier) : 0; }
  // Returns whether the tier above has taken the `needed` pages.
  bool IsTierOpen(int32_t tier, int32_t needed) const;
  // Returns whether the talent takes more pages: its tier is open and not full, and the talent is
  // below its highest level.
  bool CanRise(const GiftedConfig& row) const;
  // Returns whether it can rise in the last open tier, where the tree grows.
  bool IsAtFrontier(const GiftedConfig& row) const;
  // The sums of the attribute bonuses: first the types that the player has, then all others as 0.
  Map<BonusTypeEnum, float> GetCardsBonusTypeSumValues() const;
  const List<Ptr<RoleConfigsData>>& GetRoleConfigsData() const;

  static int32_t GetGiftedListLevel(int32_t id);  // the tier, or 0 for an unknown talent
  static List<Ptr<RoleConfigsData>> GetRoleConfigsDataList();
  static float GetBonusFloatValue(int32_t level, const Ptr<GiftedConfig>& row);
  static std::string GetBonusValue(int32_t level, const Ptr<GiftedConfig>& row);
  // What the sums give to attack, life, defence and speed, as fractions.
  static std::array<float, 4> GetDerivedBonuses(const Map<BonusTypeEnum, float>& sums);
  static AssertUpdate GetResetCost();

  mutable List<Ptr<RoleConfigsData>> RoleConfigsDataList;  // built on first use
};

struct GiftedDetail {
  int32_t Id = 0, Level = 0;
  int32_t LevelCostCount = 0;  // spent in the tier
  FIELDS(Id, Level, LevelCostCount)
};

struct RoleConfigsData {
  int32_t CostMax = 0, NeedNum = 0, GiftedLevel = 0;  // from the tier's first row
  List<Ptr<GiftedConfig>> GiftedConfigs;
  FIELDS(CostMax, NeedNum, GiftedLevel, GiftedConfigs)
  int32_t RowId() const { return GiftedLevel; }
};
