#pragma once

#include "features/backpack/ItemHeader.h"
#include "ui/UIContext.h"
#include "ui/widgets/QuantityPicker.h"

// Merges fragments into an item, or uses one of any other item. Opened with the item, how many of
// it the player has, and how many of its material.
class BackpackItemDetailDialogUIView : public UIView {
  COMPONENT(BackpackItemDetailDialogUIView, UIView)
 protected:
  void OnShow(Ptr<PropsConfig> item, int64_t owned, int64_t ownedMaterial = 0);
  void OnStart() override;

 private:
  void BuildMergeView();
  void ShowMergeCount(int64_t count);
  void Merge();
  void Use();

  Ptr<PropsConfig> config;
  int64_t targetCount = 0, materialCount = 0;

  Element<ItemHeader> header{this, "header"};
  Element<Node> UseContainer{this, "UseContainer"}, MergeContainer{this, "MergeContainer"};
  Element<PropsUI> MergeIcon{this, "MergeIcon"}, productIcon{this, "productIcon"};
  Element<Text> MergeOwnText{this, "MergeOwnText"}, MergeGetText{this, "MergeGetText"};
  Element<QuantityPicker> quantity{this, "quantity"};
  Element<Button> MergeButton{this, "MergeButton"}, UseButton{this, "UseButton"};
};
SCREEN(BackpackItemDetailDialogUI)
