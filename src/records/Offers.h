#pragma once

#include <vector>

#include "engine/base/Shared.h"

struct GamePlayerData;
struct LimitGiftPack;

// The rules of the packs that are kept in the player's state, shared by client and server.
namespace Offers {

// The first packs are sold one after the other. Each also pays on its second and third day, and
// unlocks a weapon.
constexpr int32_t kFirstPackId = 201, kFirstPackCount = 3, kFirstWeaponId = 1101;
// Returns a row of AppearanceConfig.
constexpr int32_t WeaponOfFirstPack(int32_t id) { return kFirstWeaponId + id - kFirstPackId; }

bool IsBuy(const GamePlayerData& player, int32_t id);
// `day` is 2 or 3.
bool IsRevice(const GamePlayerData& player, int32_t id, int32_t day);
bool IsCanRevice(const GamePlayerData& player, int32_t id, int32_t day);
bool IsCanReviceAny(const GamePlayerData& player, int32_t id);
bool IsFinished(const GamePlayerData& player, int32_t id);
// Also puts the next pack on offer, if there is one.
void HandleBuy(GamePlayerData& player, int32_t id);
void HandleRevice(GamePlayerData& player, int32_t id, int32_t day);

// The plain packs of one RechargeType by id, or a step pack alone.
using Offer = List<Ptr<LimitGiftPack>>;
// Leaves out the offers that are bought up, and the packs without a row.
std::vector<Offer> GroupLimitedPacks(const List<Ptr<LimitGiftPack>>& packs);
// An offer whose last pack has been bought leaves the player's state.
void HandleLimitedBuy(GamePlayerData& player, int32_t id);

// Counts a "DragonCrystalPay" for a step pack, an upgrade pack or a daily gift that the player has
// on offer. Returns whether it was a step pack or an upgrade pack.
bool CountPurchase(GamePlayerData& player, int32_t id);

// Removes the upgrade packs that have ended or are bought up.
void RemoveSpentUpgradePacks(GamePlayerData& player);

}  // namespace Offers
