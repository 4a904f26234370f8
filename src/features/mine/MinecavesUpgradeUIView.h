#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// The chance of one quality, with an arrow if the next strengthening raises it.
class MinecavesUpgradeItem : public UIView {
  COMPONENT(MinecavesUpgradeItem, UIView)
 public:
  void SetData(int32_t quality, float curV, float newV);

 private:
  Element<Image> imgQuality{this, "imgQuality"};
  Element<Text> txtQuality{this, "txtQuality"}, txtNext{this, "txtNext"};
  Element<Node> imgUp{this, "imgUp"};
};

// What the hammer adds to attack (0), life (1) or defence (2), now and at its next level.
class MinecavesUpgradeAttribute : public ElementHost {
  COMPONENT(MinecavesUpgradeAttribute, ElementHost)
 public:
  void SetData(size_t index, int32_t level);

 private:
  Element<Text> txtName{this, "txtName"}, txtCurrent{this, "txtCurrent"}, txtNext{this, "txtNext"};
};

// Spends steel on the hammer, which then finds better qualities.
class MinecavesUpgradeUIView : public UIView {
  COMPONENT(MinecavesUpgradeUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void StrengthenArousal();
  void UpdateCurProbality(int64_t material);
  void UpdateAttributes();
  void UseBtnClick();

  int32_t _propsId = 0, _needCount = 0;
  int64_t _propsCount = 0;
  EventBus::Handle materialListener;

  Element<Button> btnStrong{this, "btnStrong"};
  Element<Node> price{this, "price"};
  Element<Image> imgFill{this, "imgFill"};
  Element<Text> txtProgress{this, "txtProgress"}, txtLevel{this, "txtLevel"},
      txtStone{this, "txtStone"}, txtOwned{this, "txtOwned"};
};

SCREEN(MinecavesUpgradeUI, .Layer = UILayer::Middle)
