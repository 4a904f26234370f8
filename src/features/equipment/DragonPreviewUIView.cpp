/*
 * Lists the looks of the forge and lets the player view one and place it at home. OnStart unlocks
 * what the forge's level allows, then adds the unlocked looks, which can be tapped, and after them
 * the locked ones with the level they need. Taps lead to SelectLook and HomeBtn to PlaceAtHome;
 * both end in ShowMarks, which brings the marks and the button in line with the choices.
 * DeviceChoices keeps the look last viewed apart from the one at home.
 */
#include "features/equipment/DragonPreviewUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/DeviceChoices.h"
#include "engine/ui/Button.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"

COMPONENT_SOURCE(DragonPreviewItem)
SCREEN_SOURCE(DragonPreviewUI)

namespace {

const DeviceChoices& Choices() { return DeviceChoices::Current(); }

// Every look comes with a level of the forge.
void UnlockLooks() {
  int32_t forgeLevel = Player().GameData->BuildingDeviceLevel;
  DeviceChoices::Change([&](DeviceChoices& choices) {
    for (int32_t id : ConfigManager::Instance().GetDragonListOnChestLevel(forgeLevel))
      choices.UnlockDragon(id);
  });
}

}  // namespace

void DragonPreviewUIView::OnShow(Ptr<EquipmentData> piece) { dragonData = piece; }

void DragonPreviewUIView::OnStart() {
  HomeBtn->OnClick([this] { PlaceAtHome(); });
  ItemPrefab->SetActive(false);
  // This must come before the list is read, or looks that the forge has just reached would appear
  // locked.
  UnlockLooks();
  auto& unlocked = Choices().UnlockDragonIds;
  for (int32_t id : unlocked) {
    auto& look = Lookup<DragonConfig>(id);
    if (!look) continue;
    auto* item = AddCell(look);
    item->config = look;
    item->node->GetOrAdd<Button>()->OnClick([this, item] {
      SelectLook(item);
      DeviceChoices::Change(
          [item](DeviceChoices& choices) { choices.SelectPreviewDragonId = item->config->Id; });
    });
    // Only unlocked looks enter items, and their config is set by now. ShowMarks and the search
    // for the last choice rely on that.
    items.push_back(item);
  }
  for (auto& look : ConfigManager::Instance().GetList<DragonConfig>()) {
    if (std::ranges::count(unlocked, look->Id) > 0) continue;
    auto* item = AddCell(look);
    item->lockMask->SetActive(true);
    item->unlockLevel->SetText(
        Localize("Forge/look_level", Utils::LevelText(look->DragonChestUnlockLevel)));
  }

  // Runs before the early return, so that HomeBtn is disabled also when there is nothing to
  // select.
  ShowMarks();
  noLooks->SetActive(items.empty());
  if (items.empty()) return;
  auto last = std::ranges::find_if(
      items, [](auto& item) { return item->config->Id == Choices().SelectPreviewDragonId; });
  // If the saved look isn't among the items, the first one is selected, but this isn't saved as a
  // choice.
  SelectLook((last == items.end() ? items.front() : *last).Get());
}

DragonPreviewItem* DragonPreviewUIView::AddCell(const Ptr<DragonConfig>& look) {
  Node* cell = ItemPrefab->Clone(ListContent);
  cell->SetActive(true);
  auto* item = cell->Get<DragonPreviewItem>();
  item->dragonIcon->SetSprite(look->Icon);
  return item;
}

void DragonPreviewUIView::SelectLook(DragonPreviewItem* item) {
  // The old mark is cleared before the new one is set, so tapping the selected item again keeps
  // its mark.
  if (selected) selected->pickImage->SetActive(false);
  selected = item;
  item->pickImage->SetActive(true);
  Utils::LoadSkeleton(DragonSkeleton, item->config->SkeletonName, "idle");
  ShowMarks();
}

void DragonPreviewUIView::ShowMarks() {
  int32_t atHome = Choices().HomePreviewDragonId;
  for (auto& item : items) item->homeIcon->SetActive(item->config->Id == atHome);
  HomeBtn->SetInteractable(selected && selected->config->Id != atHome);
}

void DragonPreviewUIView::PlaceAtHome() {
  if (!selected) return;
  auto& look = *selected->config;
  DeviceChoices::Change([&](DeviceChoices& choices) { choices.HomePreviewDragonId = look.Id; });
  // A piece that the screen was opened with takes on the new look too.
  if (dragonData) dragonData->SkeletonName = look.SkeletonName;
  ShowMarks();
}
