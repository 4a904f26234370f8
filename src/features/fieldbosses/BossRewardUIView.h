#pragma once

#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"

struct EquipmentData;

// Shows the pieces that a boss has left. They drop on the battlefield when it closes.
class BossRewardUIView : public UIView {
  COMPONENT(BossRewardUIView, UIView)
 protected:
  void OnShow(List<Ptr<EquipmentData>> pieces);
  void OnStart() override;

 private:
  Element<Node> propsContainer{this, "PropsItemContainer"};
  Element<PropsUI> PropObject{this, "PropObject"}, pieceCell{this, "piece"};
  List<Ptr<EquipmentData>> rewards;
};

SCREEN(BossRewardUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false,
       .Queues = true, .Kind = ScreenKind::Gain)
