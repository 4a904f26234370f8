#pragma once

#include <optional>
#include <string_view>

#include "records/Common.h"

struct AppearanceConfig;
struct GamePlayerData;

// A look is a row of AppearanceConfig. These are the rules that client and server share.
namespace Looks {

enum Type { kOutfit = 1, kAvatar, kFrame, kBubble, kTitle, kWeapon };
// The values of `UnlockNeeds`. A look with any other can only be granted.
enum Needs { kNothing = 1, kItems, kLevel, kDragon, kTalent, kOtherLook };

// Reads "item,count". A part that is no number reads as 0.
std::optional<AssertUpdate> ParseCost(std::string_view text);
// The level or id in the row's `UnlockParameter`.
int32_t NeededNumber(const AppearanceConfig& row);

// A look that comes with another one is owned without a record of its own.
bool IsOwned(const GamePlayerData& player, const AppearanceConfig& row);
// Returns 0 when the player wears nothing of that type.
int32_t WornId(const GamePlayerData& player, int32_t type);
void Wear(GamePlayerData& player, const AppearanceConfig& row);
// Puts on the outfit of the rank, unless the player has chosen one.
void WearOutfitOfRank(GamePlayerData& player);

struct Bonus {
  int32_t attribute;  // a BonusTypeEnum
  float value;
  bool IsFraction() const { return value <= 10; }
};
std::optional<Bonus> BonusAt(const AppearanceConfig& row, int32_t level);

}  // namespace Looks
