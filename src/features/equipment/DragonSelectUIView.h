#pragma once

#include "engine/ui/Button.h"
#include "features/equipment/DragonInfo.h"
#include "ui/UIContext.h"

// The detail card of a worn piece, which leads on to the dragon looks unless it is opened from
// "RoleDetail", a profile.
class DragonSelectUIView : public UIView {
  COMPONENT(DragonSelectUIView, UIView)
 protected:
  void OnShow(Ptr<EquipmentData> piece, std::string from = "");
  void OnStart() override;

 private:
  Element<DragonInfo> NewDragonInfo{this, "NewDragonInfo"};
  Element<Button> CommitBtn{this, "CommitBtn"};
  Ptr<EquipmentData> newDragonData;
  std::string FromType;
};

SCREEN(DragonSelectUI, .Layer = UILayer::Top, .AssetKey = "DragonSelectFirstUIView",
       .ScreenFillRate = 0, .IsSnapshot = true)
