#pragma once

#include "features/dragons/DragonBagPage.h"
#include "features/dragons/DragonCapturePage.h"
#include "ui/ICloseBtnClickOverride.h"
#include "ui/widgets/Tabs.h"

struct DragonGenieData;

// The player's dragons on one tab, and the capture of new ones on the other.
class DragonMainUIView : public ICloseBtnClickOverride {
  COMPONENT(DragonMainUIView, ICloseBtnClickOverride)
 public:
  void SwitchTab(bool isBag);
  void DoUpdate() override;

 protected:
  // With "Capture" the screen turns to that tab once the dragons have arrived.
  void OnShow(std::string tab = "");
  void OnStart() override;

 private:
  void ShowDragonData();
  void RefreshAllViews();

  Element<TabButton> BagTabBtn{this, "BagTabBtn"}, PurchaseBtn{this, "PurchaseBtn"};
  Element<DragonBagPage> bagPage{this, "bagPage"};
  Element<DragonCapturePage> capturePage{this, "capturePage"};
  Ptr<DragonGenieData> knownData;
  bool switchToCall = false, isBuilt = false;
};

SCREEN(DragonMainUI, .ScreenFillRate = 100)
