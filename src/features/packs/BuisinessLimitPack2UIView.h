/*
 * Declares a screen that pairs a carousel of pack pictures with one set of labels, buttons and
 * contents, which are redrawn for the page in view.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "features/packs/PackPrice.h"
#include "ui/UIContext.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/ImageCarousel.h"

struct UpgradeLimitGiftPack;

// The upgrade packs: up to three pictures to turn through, above what the current one holds.
class BuisinessLimitPack2UIView : public UIView {
  COMPONENT(BuisinessLimitPack2UIView, UIView)
 protected:
  void OnStart() override;

 private:
  void RefreshPage(int32_t index);
  void ShowPurchasesLeft();
  void Buy();
  void OnBought(size_t index);

  Element<ImageCarousel> carousel{this, "objScroller"};
  Element<Node> pages{this, "pages"}, objPropContainer{this, "objPropContainer"};
  Element<Button> btnLeft{this, "btnLeft"}, btnRight{this, "btnRight"}, btnBuy{this, "btnBuy"};
  Element<Image> imgBg{this, "imgBg"};
  Element<Text> txtTitle{this, "txtTitle"};
  Element<Countdown> txtTime{this, "txtTime"};
  Element<PackPriceLabel> txtPrice{this, "txtPrice"};
  Element<Text> txtLimitBuy{this, "txtLimitBuy"};
  // The packs on show, in page order. Filled once in OnStart, which closes the screen if there are
  // none; OnBought replaces single records but never changes the length.
  std::vector<Ptr<UpgradeLimitGiftPack>> values;
};

SCREEN(BuisinessLimitPack2UI, .Layer = UILayer::Middle, .ScreenFillRate = 0)
