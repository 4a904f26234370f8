#pragma once

#include "net/Command.h"
#include "records/Identity.h"

struct DragonBagSize;
struct DragonBond;
struct DragonDetail;
struct DragonGenieData;
struct DragonSoulData;
struct DragonSoulItemData;
struct DragonSoulResult;

namespace Commands {

QUERY(Ptr<DragonGenieData>, GetDragonData, ())
COMMAND(List<Ptr<DragonDetail>>, UpdateDragonBuyList, ())
COMMAND(List<Ptr<DragonDetail>>, UpdateDragonBuyListByAd, ())
COMMAND(Ptr<DragonBagSize>, BuyBagSize, ())
COMMAND(Ptr<DragonDetail>, BuyDragon, (int32_t index))
COMMAND(Ptr<DragonDetail>, UpgradeDragon, (int64_t id))
COMMAND(Identity, SetupBattleDragon, (int64_t id))  // the dragon now beside the hero
// The reply is the id of the main dragon's new companion.
COMMAND(Identity, SetupCooperateDragon, (int64_t mainDragonId, int64_t cooperateDragonId))
COMMAND(bool, LockDragon, (int64_t id))
COMMAND(bool, UnlockDragon, (int64_t id))
COMMAND(Ptr<DragonDetail>, ResetDragonLevel, (int64_t id))
COMMAND(bool, SellDragon, (int64_t id))
COMMAND(Ptr<DragonDetail>, DevourDragon, (int64_t mainDragonId, List<std::string> devourIds))
COMMAND(int32_t, SetWishDragon, (int32_t dragonConfigId))
QUERY(Ptr<DragonBond>, GetDragonBondList, ())
// Writes which bonuses are kept as RefreshDragonBonus wants them: "1,0,1".
inline std::string JoinLocks(const std::vector<bool>& lockList) {
  std::string locks;
  for (bool locked : lockList)
    locks += std::string(locks.empty() ? "" : ",") + (locked ? "1" : "0");
  return locks;
}
// `locks` has a 1 for each bonus that stays and a 0 for each that may change: "1,0,1".
COMMAND(Ptr<DragonDetail>, RefreshDragonBonus, (int64_t dragonId, std::string locks))
COMMAND(Ptr<DragonDetail>, RefreshDragonBonusCancel, (int64_t mainDragonId))
COMMAND(Ptr<DragonDetail>, RefreshDragonBonusConfirm, (int64_t mainDragonId))

// Dragon souls.
QUERY(Ptr<DragonSoulData>, GetDragonSoul, ())
COMMAND(Ptr<DragonSoulItemData>, BuildDragonSoul, ())
COMMAND(int64_t, ForgetDragonSoul, ())  // the refund for the part
COMMAND(Ptr<DragonSoulResult>, SetupDragonSoul, ())
COMMAND(void, ReplaceDragonSoul, ())
COMMAND(int32_t, ArousalDragonSoul, (int32_t count), .cmd = "Arousal")  // the new level

}  // namespace Commands
