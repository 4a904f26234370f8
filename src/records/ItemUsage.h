#pragma once

#include "foundation/config/Items.h"
#include "records/growth/Dragon.h"

// The values of an item's `UsageType`. The ids in a pack's `BoxItem` are those of dragons or of
// inscriptions where its usage says so, and otherwise those of items.
enum class ItemUsage : int32_t {
  None = 0,
  RandomItems = 1,
  ChosenItems = 2,
  Rename = 3,
  Merge = 4,
  RandomDragons = 5,
  ChosenDragons = 6,
  Equipment = 8,
  RandomInscriptions = 9,
  RandomRunes = 11,
  ChosenRunes = 12,
};

inline ItemUsage UsageOf(const PropsConfig& item) { return ItemUsage(item.UsageType); }

inline bool IsPieceOfEquipment(const PropsConfig& item) {
  return UsageOf(item) == ItemUsage::Equipment && !item.Value.empty();
}

inline bool IsDragonPack(const PropsConfig& item) {
  return UsageOf(item) == ItemUsage::RandomDragons || UsageOf(item) == ItemUsage::ChosenDragons;
}

inline bool IsRunePack(const PropsConfig& item) {
  return UsageOf(item) == ItemUsage::RandomRunes || UsageOf(item) == ItemUsage::ChosenRunes;
}

// Every pack but those of runes.
inline bool IsGiftPack(const PropsConfig& item) {
  return UsageOf(item) == ItemUsage::RandomItems || UsageOf(item) == ItemUsage::ChosenItems ||
         UsageOf(item) == ItemUsage::RandomInscriptions || IsDragonPack(item);
}

inline bool CanBeOpened(const PropsConfig& item) { return IsGiftPack(item) || IsRunePack(item); }

inline bool IsChoicePack(const PropsConfig& item) {
  return UsageOf(item) == ItemUsage::ChosenItems || UsageOf(item) == ItemUsage::ChosenDragons ||
         UsageOf(item) == ItemUsage::ChosenRunes;
}

// How many dragons out of packs a bag has room for.
inline int64_t FreeDragonSlots(const Ptr<DragonGenieData>& bag) {
  return bag && bag->BagSize ? bag->BagSize->Size - int64_t(bag->Dragons.size()) : 0;
}

struct MergeRecipe {
  int32_t materialId = 0;
  int64_t perProduct = 0;

  // How many products so much material makes.
  int64_t ProductsOf(int64_t material) const { return perProduct > 0 ? material / perProduct : 0; }
};

// An item that isn't made by merging has a recipe that makes nothing.
inline MergeRecipe RecipeOf(const PropsConfig& item) {
  if (UsageOf(item) != ItemUsage::Merge || item.Merge.size() < 2) return {};
  return {item.Merge[0], item.Merge[1]};
}
