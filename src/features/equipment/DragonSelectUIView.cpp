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
  SellBtn->OnClick([this] {
    Close();
    Events.Raise(GameEventDef::OnDragonSell);
    Toast::Show("Forge/sold_when_replaced");
  });
  IncreaseBtn->OnClick(Toast::ShowNotOpen);
  CommitBtn->OnClick([this] {
    UIManager::Instance().Open<DragonPreviewUIContext>(newDragonData);
    Close();
  });
}
