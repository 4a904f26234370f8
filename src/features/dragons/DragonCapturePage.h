/*
 * Declares the page with three offers and the button for the wished dragon. After
 * `initPurchaseTab` has bound the handlers, `Refresh` draws the page. A replacement of the offers
 * passes through `ConfirmRefresh`, `RefreshInTurn`, `performRefreshAction` and `PlayRefreshAnim`,
 * which share the state in the last fields of the class.
 */
#pragma once

#include <array>
#include <functional>
#include <optional>

#include "features/ads/VideoDraw.h"
#include "features/dragons/DragonSellCard.h"
#include "features/dragons/DragonWidgets.h"
#include "ui/UIContext.h"
#include "ui/support/ButtonsOnHold.h"
#include "ui/widgets/PriceLabel.h"

struct DragonGenieData;

// The button that shows the wished dragon, and how far off it is.
class FancySelectView : public ElementHost {
  COMPONENT(FancySelectView, ElementHost)
 public:
  void Show(const DragonGenieData& bag);

 private:
  Element<Image> DragonLevelBg{this, "DragonLevelBg"}, DragonIcon{this, "DragonIcon"};
  Element<Text> TimesDescText{this, "TimesDescText"};
  Element<Node> RedDot{this, "RedDot"}, noWish{this, "noWish"};
};

// Three dragons on offer, to be bought or replaced by new ones.
class DragonCapturePage : public UIView {
  COMPONENT(DragonCapturePage, UIView)
 public:
  // Call it once, when the dragons have arrived.
  void initPurchaseTab();
  void Refresh();

 private:
  // Counted from 0, so 1 is the second of the three cards.
  static constexpr int32_t kMiddleOffer = 1;

  void RefreshAllSellCards();
  void RefreshWishBar();
  void updateRightText(const char* ownedKey);
  void SetupDragonSelectedCard();
  void SelectOffer(int32_t index);
  void Buy();

  void RefreshClick();
  void ConfirmRefresh(std::function<void()> refresh);
  Routine RefreshInTurn(bool isAd);
  void performRefreshAction(bool isAd);
  Routine PlayRefreshAnim();
  void BurstOut();
  void SetRefreshing(bool value);
  void SendWish(int32_t kindId);

  // The order matters: the card at index 0, `DragonSellCard1`, shows the first entry of
  // `CatchList`, and so on.
  std::array<Element<DragonSellCard>, 3> DragonSellCards{
      {{this, "DragonSellCard1"}, {this, "DragonSellCard2"}, {this, "DragonSellCard3"}}};
  Element<Node> stall{this, "stall"}, offerSheet{this, "offerSheet"},
      BuyStateContainer{this, "BuyStateContainer"},
      BoughtStateContainer{this, "BoughtStateContainer"};
  Element<Button> BuyBtn{this, "BuyBtn"}, RefreshBtn{this, "RefreshBtn"}, FreeBtn{this, "FreeBtn"},
      RefreshTipsBtn{this, "RefreshTipsBtn"}, wishBtn{this, "DragonSelectBtn"},
      LifelongCardTextBtn{this, "LifelongCardTextBtn"};
  // `cardLabel` has the same node name as the button `LifelongCardTextBtn`, so both strings must
  // change together.
  Element<Text> FreeTips{this, "FreeTips"}, TipsText{this, "TipsText"},
      cardLabel{this, "LifelongCardTextBtn"}, DragonSkillDesc2{this, "DragonSkillDesc2"};
  Element<PriceLabel> buyPrice{this, "BuyCostTextInDesc"},
      refreshPrice{this, "RefreshNeededMaterialCountText"};
  Element<DragonPercentages> percentages{this, "offerPercentages"};
  // `wishBtn` uses this node name too: one element shows the wish, the other takes the tap.
  Element<FancySelectView> DragonSelectBtn{this, "DragonSelectBtn"};
  Element<SkeletonGraphic> RefreshCardSkel{this, "RefreshCardSkel"};
  Element<VideoDraw> videoDraw{this, "videoDraw"};

  // May point at a place without an offer, so look the offer up and test it before use.
  int32_t SelectedIndex = kMiddleOffer;
  // Not cleared again, so `Refresh` repeats the stored wish at most once for each page object.
  bool hasSentWish = false;
  bool isRrefreshing = false;  // from the request until the new cards stand still
  std::optional<ButtonsOnHold> held;
  // Stopped before a new animation starts, so that two never move the cards at once.
  RoutineHandle refreshAnim;
};
