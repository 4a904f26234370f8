#pragma once

#include "features/packs/LimitedTimePackageView.h"
#include "ui/UIContext.h"

// The three packs of the special boxes, each on sale once a day.
class TreasurePackageUIView : public UIView {
  COMPONENT(TreasurePackageUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void FillPage();
  void OnPackReported(const Ptr<LimitGiftPack>& pack);
  void Buy();

  Element<LimitedTimePackageView> page{this, "page"};
  List<Ptr<LimitGiftPack>> packs;
  Ptr<LimitGiftPack> BuyPackData;
};

SCREEN(TreasurePackageUI, .Layer = UILayer::Top, .ScreenFillRate = 100)
