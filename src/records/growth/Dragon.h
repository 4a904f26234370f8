#pragma once

#include <optional>

#include "engine/base/Reflect.h"
#include "records/Identity.h"

struct DragonBagSize;
struct DragonBond;
struct DragonDetail;
struct DragonGenieConfig;
struct DragonRandomQualityConfig;
struct DragonStarConfig;
struct GenieBonus;

namespace Dragons {

constexpr int32_t kBestQuality = 5;
constexpr int32_t kRefreshLures = 10;
constexpr int32_t kRefreshCycle = 20;  // with the lifelong card, the last has the best quality

// By the partner's quality: the share of its bonuses that it lends, and the chance that it uses
// its skill. None for a quality that the global values lack.
std::optional<float> PartnerShare(int32_t quality);
std::optional<float> PartnerChance(int32_t quality);
// How much stronger the skill of a main dragon of this quality is beside a partner.
float MainSkillBoost(int32_t quality);

}  // namespace Dragons

struct DragonGenieData {
  Ptr<DragonBagSize> BagSize;
  List<Ptr<DragonDetail>> Dragons = kEmpty;
  List<Ptr<DragonDetail>> CatchList = kEmpty;  // offers of the capture shop
  Identity InBattleDragonId;                   // a dragon's own id, 0 or less for none
  List<Ptr<DragonBond>> DragonBonds = kEmpty;
  int32_t WishDragon = 0;                        // configuration id, below 1 for none
  int32_t WishCurrentTime = 0, WishMaxTime = 0;  // the wished dragon is certain when they meet
  int32_t DragonRefreshTimes = 0;                // within the lifelong card's cycle
  int32_t AdRefreshTimes = 0;                    // today
  FIELDS(BagSize, Dragons, CatchList, InBattleDragonId, DragonBonds, WishDragon, WishCurrentTime,
         WishMaxTime, DragonRefreshTimes, AdRefreshTimes)

  Ptr<DragonDetail> Find(int64_t id) const;
  Ptr<DragonDetail> Deployed() const { return Find(InBattleDragonId); }
  // The deployed dragon, then the others from the best to the least.
  std::vector<Ptr<DragonDetail>> InBagOrder() const;
  // Whether `twin` is of the dragon's kind and may be given up, whatever its stars.
  bool IsSpareTwin(const DragonDetail& twin, const DragonDetail& dragon) const;
  // The spare twins that have the stars which the dragon's next star asks for, the weakest first.
  std::vector<Ptr<DragonDetail>> TwinsToDevour(DragonDetail& dragon) const;
  // For red dots: there are enough twins for the next star, and none would be wasted.
  bool SuggestsStarUp(DragonDetail& dragon) const;

  // The client and the local server make these changes alike.
  void Add(const Ptr<DragonDetail>& dragon);  // also marks its kind in the first bond that has it
  void Replace(const Ptr<DragonDetail>& dragon);
  bool Remove(int64_t id);  // returns whether it was some dragon's partner
  void CountOffer(DragonDetail& offer);
  void CountCardRefresh();
};

struct DragonBagSize {
  int32_t Size = 0;                                   // bag capacity
  int32_t BuyBagSlotPropsId = 0, BuyBagSlotCost = 0;  // price of one more slot
  FIELDS(Size, BuyBagSlotPropsId, BuyBagSlotCost)
};

struct DragonDetail {
  std::string Id;
  int32_t ConfigId = 0;
  float HpBonus = 0, AttackBonus = 0, DefenseBonus = 0;  // what the hero gains
  List<Ptr<GenieBonus>> OtherBonus = kEmpty;
  int32_t BuyCostPropsId = 0, BuyCostCount = 0;  // price in the capture shop
  int32_t UpgradePropsId = 0, UpgradePropsCount = 0, SkillLevel = 1;
  float SkillValue = 0, SkillValue2 = 0;
  int32_t Level = 0, Star = 0;
  bool IsSold = false;   // an offer already bought
  bool IsLock = false;   // neither sold nor devoured
  Identity CooperateId;  // the dragon that it is paired with
  int32_t ResetTotalCount = 0, SellTotalCount = 0;
  Map<int32_t, int64_t> SellAssets;          // what selling it pays, by prop id
  List<Ptr<DragonBond>> TempBonds = kEmpty;  // bonds that it would activate
  FIELDS(Id, ConfigId, HpBonus, AttackBonus, DefenseBonus, OtherBonus, BuyCostPropsId, BuyCostCount,
         UpgradePropsId, UpgradePropsCount, SkillLevel, SkillValue, SkillValue2, Level, Star,
         IsSold, IsLock, CooperateId, ResetTotalCount, SellTotalCount, SellAssets, TempBonds)
  const std::string& RowId() const { return Id; }

  Ptr<DragonGenieConfig> config;
  const Ptr<DragonGenieConfig>& GetConfig();
  int64_t Number() const;  // the id as commands take it; 0 when it is no number
  int32_t Quality();       // 0 for an unknown kind
  Ptr<DragonRandomQualityConfig> Rules();
  // The range of its next star, or none at the highest.
  std::optional<DragonStarConfig> NextStar();
  // Where any twin will do: it has more stars than the dragon can take over at once.
  bool WastesStarsOf(const DragonDetail& twin);
  bool IsAtHighestLevel();
  // For red dots: it is below its highest level, and that much honey pays for the next.
  bool SuggestsUpgrade(int64_t honey);
};

struct GenieBonus {
  int32_t Id = 0;  // a row of DragonAttributeEntryConfig
  int32_t Quality = 0, Level = 0;
  float Value = 0;
  FIELDS(Id, Quality, Level, Value)
};

struct DragonBond {
  int32_t Id = 0;
  List<int32_t> DragonIds;     // configuration ids
  List<BoolItem> DragonReady;  // ever owned, parallel to DragonIds
  List<int32_t> BonusType;     // values of BonusTypeEnum
  List<float> BonusValue;      // parallel to BonusType
  FIELDS(Id, DragonIds, DragonReady, BonusType, BonusValue)

  bool IsReady(size_t place) const { return place < DragonReady.size() && DragonReady[place]; }
};
