#include "features/equipment/DragonSelectUIView.h"

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "features/equipment/DragonPreviewUIView.h"
#include "foundation/GameEventDef.h"
#include "records/Equipment.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(DragonSelectUI)

void DragonSelectUIView::OnShow(Ptr<EquipmentData> piece, std::string from) {
  newDragonData = piece;
  FromType = std::move(from);
}

void DragonSelectUIView::OnStart() {
  if (!newDragonData) return Close();
  NewDragonInfo->Show(newDragonData);
  CommitBtn->SetInteractable(newDragonData != DataManager::Instance().SelectDragonData);
  Actions->SetActive(FromType != "RoleDetail");
}

bool DragonSelectUIView::Invoke(std::string_view operation, std::string_view argument) {
  if (operation == "Sell") {
    Close();
    Events.Raise(GameEventDef::OnDragonSell);
    Toast::Show("Forge/sold_when_replaced");
  } else if (operation == "ChooseLook") {
    UIManager::Instance().Open<DragonPreviewUIContext>(newDragonData);
    Close();
  } else if (operation == "Strengthen") {
    Toast::ShowNotOpen();
  } else {
    return UIView::Invoke(operation, argument);
  }
  return true;
}
