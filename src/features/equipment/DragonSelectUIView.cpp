/*
 * Fills the detail card from the piece that OnShow stored and, on a tap, swaps the card for the
 * dragon looks; a card without a piece closes itself before it touches its elements.
 */
#include "features/equipment/DragonSelectUIView.h"

#include "data/DataManager.h"
#include "features/equipment/DragonPreviewUIView.h"
#include "records/Equipment.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(DragonSelectUI)

void DragonSelectUIView::OnShow(Ptr<EquipmentData> piece, std::string from) {
  newDragonData = piece;
  FromType = std::move(from);
}

void DragonSelectUIView::OnStart() {
  if (!newDragonData) return Close();
  NewDragonInfo->Show(newDragonData);
  CommitBtn->SetInteractable(newDragonData != DataManager::Instance().SelectDragonData);
  CommitBtn->node->SetActive(FromType != "RoleDetail");
  CommitBtn->OnClick([this] {
    UIManager::Instance().Open<DragonPreviewUIContext>(newDragonData);
    Close();
  });
}
