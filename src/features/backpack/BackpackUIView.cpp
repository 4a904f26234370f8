/*
 * Fills the two pages of the backpack and decides what a tap on a cell opens. Both pages take the
 * same path: entries are collected, padded with empty sockets and handed to a list, which runs
 * FinishCell on the cells it fills. OnStart attaches these handlers before the first updateUI, so
 * the first fill already has them. The entries are built afresh on an asset update, so nothing
 * here has to be kept in step with the player's data.
 */
#include "features/backpack/BackpackUIView.h"

#include <algorithm>
#include <tuple>

#include "data/DataManager.h"
#include "features/backpack/BackpackItemDetailDialogUIView.h"
#include "features/backpack/ItemDetailPopups.h"
#include "features/backpack/PackDialogs.h"
#include "features/backpack/RanameDialogUIView.h"
#include "foundation/GameEventDef.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(BackpackUI)

namespace {

// Both lists hold only items, so std::get can't meet another kind of row. An empty socket holds a
// null item, which the caller has to check for.
const Ptr<PropsConfig>& ItemOf(const ItemEntry& entry) {
  return std::get<Ptr<PropsConfig>>(entry.row);
}

// What can be opened first, then the rarest, and among equals the highest id.
std::vector<ItemEntry> OwnedItems() {
  std::vector<ItemEntry> items;
  for (auto& [id, count] : Player().GameData->Asserts) {
    auto& item = Lookup<PropsConfig>(id);
    if (item && item->IsDisplay == 1 && count != 0) items.push_back({item, count});
  }
  // std::greater turns all three keys to descending order, and true counts as more than false. So
  // an item of rarity 1 that can be opened stands before one of rarity 5 that can't.
  std::ranges::sort(items, std::greater(), [](const ItemEntry& entry) {
    auto& item = *ItemOf(entry);
    return std::tuple(CanBeOpened(item), item.RareType, item.Id);
  });
  return items;
}

std::vector<ItemEntry> MergeProducts() {
  std::vector<ItemEntry> products;
  // Products stay in the list with a count of 0, so the page also shows what the player doesn't
  // own yet.
  for (auto& item : ConfigManager::Instance().GetList<PropsConfig>())
    if (UsageOf(*item) == ItemUsage::Merge && item->IsDisplay != 0)
      products.push_back({item, Player().GetPropsCount(item->Id)});
  return products;
}

// Empty sockets fill the page and the last line.
std::vector<ItemEntry> WithSockets(std::vector<ItemEntry> entries) {
  constexpr size_t kPerLine = 5, kPerPage = 30;
  // Rounds up to whole lines of 5, with 30 as the least: 12 entries become 30, and 31 become 35.
  // The result is never below the current size, so resize drops no entry.
  entries.resize(std::max(kPerPage, (entries.size() + kPerLine - 1) / kPerLine * kPerLine));
  return entries;
}

bool IsUsable(const PropsConfig& item) {
  auto recipe = RecipeOf(item);
  // An item that can't be opened is still usable when the player's stock of its material is enough
  // for at least one product.
  return CanBeOpened(item) || recipe.ProductsOf(Player().GetPropsCount(recipe.materialId)) > 0;
}

void FinishCell(BackpackItem& cell, const ItemEntry& entry) {
  cell.node->SetName("Item" + std::to_string(entry.Id()));
  // Set both ways, because a cell may have shown a usable item before. The null check has to come
  // first, as a socket has no item.
  cell.NewIcon->SetActive(ItemOf(entry) && IsUsable(*ItemOf(entry)));
}

// Uses the item without a null check: ItemListCell hides the ClickListener of an empty socket, so
// a tap comes from a filled cell. The kind of pack is tested before the usage, and a usage that no
// branch names opens nothing.
void OpenDialogOf(const ItemEntry& entry) {
  auto& screens = UIManager::Instance();
  auto& item = ItemOf(entry);
  if (IsGiftPack(*item)) {
    screens.Open<BackpackItemDetailDialogLongUIContext>(item, entry.count);
  } else if (IsRunePack(*item)) {
    screens.Open<RuneStoreDetailDialogLongUIContext>(item, entry.count);
  } else if (UsageOf(*item) == ItemUsage::Rename) {
    screens.Open<RanameDialogUIContext>(std::to_string(entry.count));
  } else if (UsageOf(*item) == ItemUsage::Merge) {
    // The dialog gets two counts: how many products the player has, and how much of the material
    // they are merged from.
    int64_t material = Player().GetPropsCount(RecipeOf(*item).materialId);
    screens.Open<BackpackItemDetailDialogUIContext>(item, entry.count, material);
  } else if (UsageOf(*item) == ItemUsage::None) {
    // The popup is placed beside the tapped cell, so it needs the node of the button whose tap is
    // being handled.
    Node* cell = Button::Of(Acting::Now())->node;
    screens.Open<BackpackItemDetailPopupUIContext>(item, cell, entry.count);
  }
}

}  // namespace

void BackpackUIView::OnStart() {
  for (auto* page : {&ItemView, &SysthesisView}) {
    page->OnFill(FinishCell);
    page->OnTap("ClickListener", OpenDialogOf);
  }
  AddGlobalEvent(GameEventDef::EVNET_UPDATE_ASSETS, [this] { updateUI(); });
  updateUI();
}

void BackpackUIView::updateUI() {
  // Without any assets both lists are left as they are, and not even the sockets are filled.
  if (Player().GameData->Asserts.empty()) return;
  ItemView.ShowInOrder(WithSockets(OwnedItems()));
  SysthesisView.ShowInOrder(WithSockets(MergeProducts()));
}
