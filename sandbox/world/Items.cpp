#include "sandbox/world/Items.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Utf8.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"
#include "sandbox/world/Progress.h"

namespace Sandbox {
namespace {

void ChangeCounts(Player& player, const Items& items, int sign) {
  Map<int32_t, int64_t> counts;
  for (auto& item : items) {
    if (item.Count < 0) throw Refusal("Invalid count");
    if (item.Count == 0) continue;
    int64_t count = counts.Get(item.Id, player.Count(item.Id)) + sign * item.Count;
    if (count < 0) throw Refusal("Not enough items");
    counts[item.Id] = count;
  }
  Items changed;
  for (auto& [id, count] : counts) {
    player.data.GameData->Asserts[id] = count;
    changed.push_back({id, count});
  }
  if (!changed.empty()) player.Push("AssertsUpdate", changed);
}

}  // namespace

Items ItemsOf(const List<int32_t>& ids, const List<int32_t>& counts) {
  Items items;
  for (size_t i = 0; i < ids.size(); ++i) items.push_back({ids[i], counts[i]});
  return items;
}

Items ItemsOf(const List<std::string>& idsWithCounts) {
  Items items;
  for (auto& text : idsWithCounts) {
    auto parts = Utf8::Split(text, ':');
    AssertUpdate& item = items.emplace_back();
    bool isValid = parts.size() == 2 && Utf8::ParseNumber(parts[0], item.Id) &&
                   Utf8::ParseNumber(parts[1], item.Count);
    if (!isValid) throw std::invalid_argument("not an item with a count: " + text);
  }
  return items;
}

void AddItems(Items& sum, const Items& more) {
  for (auto& item : more) {
    auto known = std::ranges::find(sum, item.Id, &AssertUpdate::Id);
    if (known == sum.end()) {
      sum.push_back(item);
    } else {
      known->Count += item.Count;
    }
  }
}

void Grant(Player& player, const Items& items) { ChangeCounts(player, items, 1); }

void Pay(Player& player, const Items& items) {
  ChangeCounts(player, items, -1);
  for (auto& item : items)
    if (item.Id == Props::DragonLure && item.Count > 0)
      CountProgress(player, TaskTypeEnum::PropsConsume10010, item.Count);
}

void GrantAndShow(Player& player, const Items& items) {
  Grant(player, items);
  player.Push("AssertsGet", items);
}

}  // namespace Sandbox
