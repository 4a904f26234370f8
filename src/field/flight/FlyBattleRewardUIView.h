/*
 * A reward window on the top layer: OnShow stores the list before OnStart copies `itemPrefab` into
 * `layerContent` once for each piece, and `btnGet` closes it.
 */
#pragma once

#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"

struct EquipmentData;

// Shows the pieces that a flight has won.
class FlyBattleRewardUIView : public UIView {
  COMPONENT(FlyBattleRewardUIView, UIView)
 protected:
  void OnShow(List<Ptr<EquipmentData>> pieces);
  void OnStart() override;

 private:
  List<Ptr<EquipmentData>> _rewards;
  Element<Node> layerContent{this, "layerContent"};
  Element<PropsUI> itemPrefab{this, "itemPrefab"};
  Element<Button> btnGet{this, "btnGet"};
};

SCREEN(FlyBattleRewardUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .Kind = ScreenKind::Gain)
