#pragma once

#include "features/goddesses/FairyDetailTabContainer.h"
#include "features/goddesses/FairyMainTabContainer.h"
#include "ui/UIContext.h"

// Shows either the collection of goddesses with their detail page, or the world tour.
class FairyUIView : public UIView {
  COMPONENT(FairyUIView, UIView)
 public:
  bool OnCloseTap() override;

 protected:
  // Any text but "Goddess" asks for the world tour.
  void OnShow(std::string mode = "Goddess") { IsHome = mode == "Goddess"; }
  void OnStart() override;

 private:
  void SwitchTab(bool isHome);
  void CloseBtnClick();

  bool IsHome = true;
  Element<Text> TitleText{this, "TitleText"};
  Element<Node> FairyBtn{this, "FairyBtn"}, TravelBtn{this, "TravelBtn"};
  Element<FairyMainTabContainer> FairyTabContainer{this, "FairyTabContainer"};
  Element<FairyDetailTabContainer> DetailTabContainer{this, "DetailTabContainer"};
  Element<Node> TravelTabContainer{this, "TravelTabContainer"};
};

SCREEN(FairyUI, .ScreenFillRate = 100)
