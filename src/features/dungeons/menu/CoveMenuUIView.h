#pragma once

#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// A banner of the cove menu.
class CoveMenuItem : public UIView {
  COMPONENT(CoveMenuItem, UIView, configId)
 protected:
  void OnStart() override;

 private:
  void ShowIdleSailors(int32_t count);

  int32_t configId = 0;  // of CoveMenuListConfig
  Element<Text> name{this, "name"}, tipsText{this, "tipsText"};
  Element<Node> RedIcon{this, "RedIcon"};
};

// A smaller menu, for the bay and what lies around it.
class CoveMenuUIView : public UIView {
  COMPONENT(CoveMenuUIView, UIView)
};

SCREEN(CoveMenuUI, .AssetKey = "CoveMenuUI")

// Shows the view that an entry of the cove menu names.
class FuBenDetailListUIView : public UIView {
  COMPONENT(FuBenDetailListUIView, UIView)
};

SCREEN(FuBenDetailListUI, .Layer = UILayer::Middle, .ScreenFillRate = 100)
