/*
 * Draws one nest of the map and the label of an area, and handles taps on them. A nest keeps only
 * its area row and position; Refresh and OnTap read the slot's state from the player's data each
 * time. Init must therefore run before either. Tapping a nest opens the dragon choice, offers to
 * unlock it, or tells the player to unlock an earlier one.
 */
#include "features/valley/DragonExploringItem.h"

#include "data/DataManager.h"
#include "engine/ui/Pointer.h"
#include "features/valley/ArrangeDragonUIView.h"
#include "features/valley/ValleyRules.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/DragonValley.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DragonAreaLabel)
COMPONENT_SOURCE(DragonExploringItem)

void DragonAreaLabel::SetAreaId(int32_t areaId) {
  auto area = Valley::AreaRow(areaId);
  txtAreaName->SetText(area ? Utils::TextOf("DragonExploring", area->Id, "_dragon_exploring_name")
                            : "null");
  // Area ids start at 1 and the list at 0, so area 3 reads entry 2. If no row is found, the text
  // stays as it is.
  if (auto& row =
          Lookup<GameLevelDescriptionContentConfig>(Utils::TryGetValue(descIds, areaId - 1)))
    textDesc->SetText(Utils::TextOf("GameLevelDescContent", row->Id, "_game_level_desc"));
}

void DragonAreaLabel::OnCreate() {
  btnAreaInfo->OnClick([this] {
    descObj->SetActive(!descObj->ActiveSelf());
    // Frames are needed only while the description is open; OnFrame stops them once it is hidden.
    SetFrames(true);
  });
}

void DragonAreaLabel::OnFrame() {
  Ref<Node> hit = Pointer::Hit();
  // A press on the button itself is left to its click handler. Otherwise the press would hide the
  // description and the click would show it again, so the button could never close it.
  bool isOnButton = hit && hit->IsUnder(btnAreaInfo->node);
  if (Pointer::WentDown() && !isOnButton) descObj->SetActive(false);
  SetFrames(descObj->ActiveSelf());
}

void DragonExploringItem::Init(int32_t areaId, int32_t position) {
  AreaId = areaId;
  pos = position;
  area = Valley::AreaRow(areaId);
  btnOpration->OnClick([this] { OnTap(); });
}

// Null until the valley's data has arrived, or if the area has no row. IsPreUnlockable and Cost
// don't check for either, so callers must get a slot from here first.
Ptr<DragonItemData> DragonExploringItem::Slot() const {
  auto& valley = Player().dragonExploringData;
  return valley && area ? valley->SlotAt(area->Id, pos) : nullptr;
}

bool DragonExploringItem::IsPreUnlockable() const {
  return Player().dragonExploringData->IsPreUnlockable(area->Id, pos);
}

int64_t DragonExploringItem::Cost() const { return Utils::TryGetValue(area->CostItemNum, pos); }

void DragonExploringItem::Refresh() {
  auto slot = Slot();
  if (!slot) return;
  // A dragon counts as present only if the slot is unlocked and its config is found; otherwise the
  // mark or lock takes the place of the portrait.
  bool hasDragon = slot->UnLock && slot->GetConfig();
  imgNest->SetSprite(slot->UnLock ? "valley/nest" : "valley/nest_locked");
  imgDragon->node->SetActive(hasDragon);
  imgBorder->node->SetActive(hasDragon);
  imgOpration->node->SetActive(!hasDragon);
  imgLock->SetActive(!slot->UnLock && IsPreUnlockable());
  imgDouble->SetActive(slot->UnLock && slot->ConfigId != 0 && slot->Double);
  // A nest that is locked and can't be unlocked yet hides its state, so the price set in
  // ShowLocked isn't seen there.
  stateObj->SetActive(slot->UnLock || IsPreUnlockable());
  redPoint->SetActive(Valley::CanUseNest(*Player().dragonExploringData, area->Id, pos));
  if (slot->UnLock) {
    ShowUnlocked(*slot);
  } else {
    ShowLocked();
  }
}

void DragonExploringItem::ShowLocked() {
  // Exactly the price is enough: 5 keys for a cost of 5 show green, 4 show red.
  bool canPay = Player().GetPropsCount(Utils::TryGetValue(area->UnlockCostItem, pos)) >= Cost();
  txtValue->SetText(Cost());
  txtValue->SetColor(GetValue<Color>(canPay ? "colorGreen" : "colorRed"));
  imgIcon->SetSprite("dargonactivity_icon_key");
  imgOpration->SetSprite(IsPreUnlockable() ? "dargonactivity_icon_mark"
                                           : "dargonactivity_icon_lock");
}

void DragonExploringItem::ShowUnlocked(const DragonItemData& slot) {
  txtValue->SetText(Format("+{0}", slot.Gain()));
  txtValue->SetColor(GetValue<Color>("colorWhite"));
  imgIcon->SetSprite("dargonactivity_icon_stone");
  imgOpration->SetSprite("dargonactivity_icon_mark");
  auto kind = slot.GetConfig();
  // Without a dragon there is no portrait to load, and Refresh has already hidden both images.
  if (!kind) return;
  Utils::LoadSpriteAsync(imgDragon, kind->ExploretIcon);
  Utils::LoadSpriteAsync(imgBorder, kind->Border);
}

void DragonExploringItem::OnTap() {
  auto slot = Slot();
  // Without data a tap asks the server for it instead of doing nothing.
  if (!slot) return Commands::GetDragonExploring();
  auto& ui = UIManager::Instance();
  if (slot->UnLock) {
    // The choice gets both the row id, which requests use, and the area number.
    ui.Open<ArrangeDragonUIContext>(area->Id, AreaId, pos);
  } else if (IsPreUnlockable()) {
    AskUnlessSilenced(
        {.content = Localize("Common/unlock_current_loc"),
         .costId = Utils::TryGetValue(area->UnlockCostItem, pos),
         .cost = Cost(),
         .onConfirm = WhileOpen([this] { Commands::UnlockDragonSlot(area->Id, pos); })});
  } else {
    Toast::Show("Common/unlock_previous_loc");
  }
}
