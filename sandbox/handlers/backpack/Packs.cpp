/*
 * Spends packs and fragments from the player's items and grants what they turn into. UseProps
 * hands the rename card to Rename and sends gift and rune packs to OpenPacks, which settles how
 * often each entry is taken, by weighted draw or by the player's picks, before it pays and grants.
 * MergeProps works from a recipe instead. Both finish their own checks before calling Pay, so that
 * a request refused by them costs nothing.
 */
#include <algorithm>

#include "engine/base/Utf8.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/backpack/Rename.h"
#include "sandbox/handlers/runes/OwnedRunes.h"
#include "sandbox/world/Dragons.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"

// Opening packs, and merging fragments.
namespace Sandbox {
namespace {

// How many times each entry of a pack is taken.
using Takes = std::vector<int64_t>;

// Positions in the result match those in BoxItem, so BoxItemDrop must list its weights in the same
// order.
Takes DrawFrom(const PropsConfig& pack, int64_t count) {
  Takes takes(pack.BoxItem.size());
  while (count > 0) {
    for (size_t place : Utils::DrawByWeight(1, pack.BoxItemDrop)) {
      ++takes.at(place);
      --count;
    }
  }
  return takes;
}

// Each id in `picks` is followed by how many times it is taken.
Takes PickFrom(const PropsConfig& pack, int64_t count, const List<int32_t>& picks) {
  if (picks.size() % 2 != 0) throw Refusal("Invalid choice");
  Takes takes(pack.BoxItem.size());
  for (size_t i = 0; i < picks.size(); i += 2) {
    auto entry = std::ranges::find(pack.BoxItem, picks[i]);
    if (entry == pack.BoxItem.end() || picks[i + 1] < 1) throw Refusal("Invalid choice");
    // Adds rather than assigns, so an id may be repeated. For three packs, the picks 7,2,9,1 take
    // the entry of 7 twice and that of 9 once, and bring `count` to 0.
    takes[size_t(entry - pack.BoxItem.begin())] += picks[i + 1];
    count -= picks[i + 1];
  }
  if (count != 0) throw Refusal("Choose one thing for each pack");
  return takes;
}

void GrantDragons(Player& player, const Items& dragons) {
  for (auto& kind : dragons)
    for (int64_t i = 0; i < kind.Count; ++i) PutIntoBag(player, MakeDragon(kind.Id));
  // The power and the push wait until the last dragon is in the bag, so that a large opening sends
  // one update.
  UpdatePower(player);
  player.Push("DragonDataUpdate", player.data.DragonData);
}

Items OpenPacks(Player& player, const PropsConfig& pack, int64_t count,
                const List<int32_t>& picks) {
  if (count < 1) throw Refusal("Choose how many");
  if (count > player.Count(pack.Id)) throw Refusal("Not enough items");
  if (!IsChoicePack(pack) && !picks.empty()) throw Refusal("This pack offers no choice");
  Takes takes = IsChoicePack(pack) ? PickFrom(pack, count, picks) : DrawFrom(pack, count);

  Items contents;
  int64_t total = 0;
  for (size_t i = 0; i < takes.size(); ++i) {
    if (takes[i] == 0) continue;
    // An entry of 5 items that was taken twice yields 10.
    contents.push_back({pack.BoxItem[i], takes[i] * pack.BoxItemNum[i]});
    total += contents.back().Count;
  }
  // Each single dragon needs its own place, so the room is checked for the total, and before the
  // packs are paid.
  if (IsDragonPack(pack)) RequireBagRoom(player, total);

  Pay(player, {{pack.Id, count}});
  if (IsDragonPack(pack)) {
    GrantDragons(player, contents);
  } else if (UsageOf(pack) == ItemUsage::RandomInscriptions) {
    GrantInscriptions(player, contents);
  } else {
    Grant(player, contents);
  }
  return contents;
}

// The rename card is followed by a name, a pack by a count and the picks.
Command useProps("UseProps", [](Player& player, int32_t id, std::string rest) {
  // Comes before the split at commas, so that the name reaches Rename exactly as it was sent.
  if (id == Props::RenameCard) {
    Rename(player, rest);
    return Items();
  }
  auto& pack = Lookup<PropsConfig>(id);
  if (!pack || !(IsGiftPack(*pack) || IsRunePack(*pack))) throw Refusal("This item can't be used");
  auto words = Utf8::Split(rest, ',');
  Arguments arguments(Words(words.begin(), words.end()), 2);
  auto count = arguments.Next<int64_t>();
  return OpenPacks(player, *pack, count, arguments.Next<List<int32_t>>());
});

Command mergeProps("MergeProps", [](Player& player, int32_t id, int64_t count) {
  auto& product = Lookup<PropsConfig>(id);
  if (!product || UsageOf(*product) != ItemUsage::Merge) throw Refusal("This item can't be merged");
  if (count < 1) throw Refusal("Choose how many");
  auto recipe = RecipeOf(*product);
  // This bounds `count` before it is multiplied for the price. With 10 fragments per product, 3
  // products cost 30.
  if (count > recipe.ProductsOf(player.Count(recipe.materialId)))
    throw Refusal("Not enough fragments");
  Pay(player, {{recipe.materialId, count * recipe.perProduct}});
  Grant(player, {{id, count}});
  return AssertUpdate{id, count};
});

// The veteran can merge several rune keys.
Veteran veteransFragments([](Player& player) {
  auto recipe = RecipeOf(*Lookup<PropsConfig>(Props::RuneKey));
  // At 10 fragments per key this adds 42, which is four merges and two left over.
  player.Add(recipe.materialId, 4 * recipe.perProduct + 2);
});

}  // namespace
}  // namespace Sandbox
