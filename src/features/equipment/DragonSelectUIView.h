#pragma once

#include "engine/base/EventBus.h"
#include "engine/ui/Button.h"
#include "features/equipment/DragonInfo.h"
#include "ui/UIContext.h"

namespace GameEventDef {

EVENT(OnDragonSell)

}  // namespace GameEventDef

// The detail card of a worn piece. Opened from "RoleDetail", a profile, it offers no changes.
class DragonSelectUIView : public UIView {
  COMPONENT(DragonSelectUIView, UIView)
 protected:
  void OnShow(Ptr<EquipmentData> piece, std::string from = "");
  void OnStart() override;

 private:
  Element<DragonInfo> NewDragonInfo{this, "NewDragonInfo"};
  Element<Node> Actions{this, "Actions"};
  Element<Button> SellBtn{this, "SellBtn"}, IncreaseBtn{this, "IncreaseBtn"},
      CommitBtn{this, "CommitBtn"};
  Ptr<EquipmentData> newDragonData;
  std::string FromType;
};

SCREEN(DragonSelectUI, .Layer = UILayer::Top, .AssetKey = "DragonSelectFirstUIView",
       .ScreenFillRate = 0)
