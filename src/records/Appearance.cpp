#include "records/Appearance.h"

#include "foundation/config/Hero.h"
#include "records/Lookup.h"
#include "records/NumberOrZero.h"
#include "records/Player.h"

namespace Looks {
namespace {

int32_t GamePlayerData::* FieldOfLook(int32_t type) {
  switch (type) {
    case kOutfit: return &GamePlayerData::Outward;
    case kAvatar: return &GamePlayerData::Avatar;
    case kFrame: return &GamePlayerData::AvatarFrame;
    case kBubble: return &GamePlayerData::Bubble;
    case kTitle: return &GamePlayerData::Title;
    case kWeapon: return &GamePlayerData::Arms;
    default: return nullptr;
  }
}

// What a hero carries who hasn't chosen a weapon.
int32_t WeaponOfClass(int32_t roleType) {
  constexpr int32_t kSecondClass = 10002, kSword = 901, kStaff = 905;
  return roleType == kSecondClass ? kStaff : kSword;
}

int32_t OutfitOfRank(const GamePlayerData& player) {
  return player.UpgradeTask ? player.UpgradeTask->Stage() : 0;
}

}  // namespace

std::optional<AssertUpdate> ParseCost(std::string_view text) {
  auto parts = Utf8::Split(text, ',');
  if (parts.size() != 2) return std::nullopt;
  return AssertUpdate{NumberOrZero(parts[0]), NumberOrZero<int64_t>(parts[1])};
}

int32_t NeededNumber(const AppearanceConfig& row) { return NumberOrZero(row.UnlockParameter); }

bool IsOwned(const GamePlayerData& player, const AppearanceConfig& row) {
  auto& owned = player.AppearanceUnlockDict;
  return owned.contains(row.Id) ||
         (row.UnlockNeeds == kOtherLook && owned.contains(NeededNumber(row)));
}

int32_t WornId(const GamePlayerData& player, int32_t type) {
  if (type == kWeapon && player.Arms == 0) return WeaponOfClass(player.RoleType);
  auto field = FieldOfLook(type);
  return field ? player.*field : 0;
}

void Wear(GamePlayerData& player, const AppearanceConfig& row) {
  if (auto field = FieldOfLook(row.Type)) player.*field = row.Id;
  // Whoever puts on the outfit of his rank gets the next one with the next rank.
  if (row.Type == kOutfit) player.IsSelectOutward = row.Id != OutfitOfRank(player);
}

void WearOutfitOfRank(GamePlayerData& player) {
  int32_t outfit = OutfitOfRank(player);
  if (outfit > 0 && Lookup<AppearanceConfig>(outfit)) player.WearOutfitOfRank(outfit);
}

std::optional<Bonus> BonusAt(const AppearanceConfig& row, int32_t level) {
  auto& values = row.Attribute;
  if (values.size() != 3) return std::nullopt;
  return Bonus{int32_t(values[0]), values[1] + values[2] * float(level - 1)};
}

}  // namespace Looks
