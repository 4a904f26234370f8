/*
 * Declares the two views of the lifelong card as typed handles on named nodes. The string, not the
 * C++ name, is what a handle is given to find its node, so a node renamed in a view file needs the
 * same change here. Both classes do their setup in OnStart, and only the upgrade view is declared
 * as a screen.
 */
#pragma once

#include "features/backpack/GoodsCells.h"
#include "features/privileges/PrivilegeLine.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/PriceLabel.h"

// The page of the lifelong card, which has three levels.
class Right2TabContainer : public UIView {
  COMPONENT(Right2TabContainer, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowPage();

  Element<Image> imgCard{this, "imgCard"};
  Element<Text> title{this, "title"}, txtFirstGetDiamond{this, "txtFirstGetDiamond"};
  ListOf<PrivilegeLine> contentPrivilege{this, "contentPrivilege"};
  Element<GoodsCells> contentDailyProps{this, "contentDailyProps"};
  Element<PriceLabel> txtPayAmount{this, "txtPayAmount"};
  Element<Button> payBtn{this, "payBtn"}, rewardBtn{this, "rewardBtn"},
      upgradeBtn{this, "upgradeBtn"};
  Element<Node> objFirstGet{this, "objFirstGet"}, objGotRoot{this, "objGotRoot"},
      gotBtn{this, "gotBtn"};
};

// Sells the lifelong card's next level.
class RightUpgradeUIView : public UIView {
  COMPONENT(RightUpgradeUIView, UIView)
 protected:
  void OnStart() override;

 private:
  // Several names here also occur in the page above. Each handle gets its own view as owner, so
  // the two sets stay apart.
  Element<Image> imgCard{this, "imgCard"};
  Element<Text> title{this, "title"}, txtGetNowProps1{this, "txtGetNowProps1"},
      txtGetNowProps2{this, "txtGetNowProps2"};
  ListOf<PrivilegeLine> contentPrivilege{this, "contentPrivilege"};
  Element<GoodsCells> contentDailyProps{this, "contentDailyProps"};
  Element<PriceLabel> txtPay{this, "txtPay"};
  Element<Button> btnPay{this, "btnPay"};
};

SCREEN(RightUpgradeUI)
