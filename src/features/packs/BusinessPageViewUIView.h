/*
 * Declares the window that pages through the limited-time offers. OnStart adds the pages to
 * PageContainer, and ShowPage then picks the one that shows, so the order of the children there is
 * the order of the pages.
 */
#pragma once

#include "features/packs/LimitedTimePackageView.h"
#include "records/Offers.h"
#include "ui/UIContext.h"

// The limited-time offers, a page for each.
class BusinessPageViewUIView : public UIView {
  COMPONENT(BusinessPageViewUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void AddPage(const Offers::Offer& offer);
  void FillPlainPage(LimitedTimePackageView* page, const Offers::Offer& offer);
  void FillStepPage(LimitedTimePackageView* page, const Ptr<LimitGiftPack>& pack);
  void BuyOnePack(LimitedTimePackageView* page, const Offers::Offer& offer);
  void SetupToggleList();
  void ShowPage(int32_t index);

  Element<Node> PageContainer{this, "PageContainer"};
  Element<Button> left{this, "left"}, right{this, "right"};
  Element<Node> toggleList{this, "toggleList"}, toggleObject{this, "toggleObject"};
  Ptr<LimitGiftPack> BuyPackData;  // the selection of the page that shows
  // Counts the children of PageContainer from 0, and ShowPage keeps it in range.
  int32_t currentIndex = 0;
};

SCREEN(BusinessPageViewUI, .Layer = UILayer::Top, .HideDragonGrid = false)
