/*
 * Shows a single piece of equipment and turns the view's named operations into actions. Selling is
 * only announced as an event, while choosing a look hands the piece to the preview screen.
 */
#include "field/equipment/DragonSelectUIView.h"

#include "engine/base/EventBus.h"
#include "field/equipment/DragonPreviewUIView.h"
#include "records/Equipment.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

void DragonSelectUIView::OnShow(const Arguments& arguments) {
  newDragonData = arguments.Get<Ptr<EquipmentData>>(0);
  FromType = arguments.Get<std::string>(2);
}

void DragonSelectUIView::OnStart() {
  if (!newDragonData) return Close();
  NewDragonInfo->Show(newDragonData);
  // A view opened from "RoleDetail" only informs, so its sell and commit buttons are hidden.
  for (Button* each : {SellBtn.Get(), CommitBtn.Get()})
    each->node->SetActive(FromType != "RoleDetail");
}

bool DragonSelectUIView::Invoke(std::string_view operation, std::string_view argument) {
  if (operation == "Sell") {
    Close();
    Events.Raise("OnDragonSell");
  } else if (operation == "ChooseLook") {
    UIManager::Instance().Open<DragonPreviewUIContext>(newDragonData);
    Close();
  } else if (operation == "Strengthen") {
    Toast::ShowNotOpen();
  } else {
    // Names not handled here go on to the base class, whose answer is returned.
    return UIView::Invoke(operation, argument);
  }
  return true;
}
