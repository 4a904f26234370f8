/*
 * Declares the boat trader's screen with its rows for goods, for members who have bargained and
 * for those who haven't. The screen holds one sale, and its init methods draw from that rather
 * than from arguments, so they may run again after a load, a bargain or a purchase. The rows keep
 * no data and are filled through Show.
 */
#pragma once

#include <optional>

#include "engine/anim/Figures.h"
#include "progress/guide/GuideTextEffect.h"
#include "ui/common/PropsUI.h"
#include "ui/lists/ListOf.h"

struct UnionAuctionData;
struct UnionAuctionProp;
struct UnionBoatTraderRecord;
struct UnionMembersData;

// One item of the trader's lot.
class UnionAuctionItem : public ElementHost {
  COMPONENT(UnionAuctionItem, ElementHost)
 public:
  void Show(const UnionAuctionProp& goods);

 private:
  Element<PropsUI> ClickListener{this, "ClickListener"};
  Element<Text> NameText{this, "NameText"};
};

// A member who has bargained.
class UnionAuctionCallerView : public ElementHost {
  COMPONENT(UnionAuctionCallerView, ElementHost)
 public:
  void Show(const Ptr<UnionBoatTraderRecord>& record);

 private:
  Element<Image> background{this, "background"};
  Element<Text> NameText{this, "NameText"}, PriceText{this, "PriceText"};
  Element<Node> BuyNode{this, "BuyNode"};
};

// A member who hasn't.
class UnionAuctionUncallerView : public ElementHost {
  COMPONENT(UnionAuctionUncallerView, ElementHost)
 public:
  void Show(const Ptr<UnionMembersData>& member);

 private:
  Element<Text> NameText{this, "NameText"}, TimeText{this, "TimeText"};
};

// The boat trader, whose price each member may bargain down once before buying. The player's
// bargain and purchase are shown at once, in the screen's own copy of the sale.
class UnionAuctionUIView : public UIView {
  COMPONENT(UnionAuctionUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void Load();
  // Takes the server's message, or an empty text when there is none to show.
  void CloseIfTraderLeft(const std::string& refusal);
  void initProps();
  void initData();
  void initPeople();
  void RefreshNewPrice();
  void ShowMood();
  void Bargain();
  // A coroutine that waits for the animation before it changes the sale. Parts of the sale mustn't
  // be held across that wait, since a load can replace it.
  Routine RaiseCups(int32_t reduction);
  void AskToBuy();
  void Buy();

  // Filled by position from the trader's goods; initProps takes its bound from the size of this
  // array.
  Element<UnionAuctionItem> slots[4]{{this, "UnionAuctionItem0"},
                                     {this, "UnionAuctionItem1"},
                                     {this, "UnionAuctionItem2"},
                                     {this, "UnionAuctionItem3"}};
  Element<Button> CupButton{this, "CupButton"}, BuyButton{this, "BuyButton"};
  Element<Text> BuyText{this, "BuyText"}, OriginalPriceText{this, "OriginalPriceText"},
      NewestPriceText{this, "NewestPriceText"};
  Element<Image> NewestPriceBg{this, "NewestPriceBg"}, ShoppermanIcon{this, "ShoppermanIcon"};
  Element<SkeletonGraphic> trader{this, "trader"}, CupAnimSkel{this, "CupAnimSkel"};
  Element<Node> ShoppermanBubbleImg{this, "ShoppermanBubbleImg"},
      CupAnimContainer{this, "CupAnimContainer"}, UncallerView{this, "UncallerView"};
  Element<GuideTextEffect> ShoppermanBubbleText{this, "ShoppermanBubbleText"};
  Element<Text> TotalCallerTipsText{this, "TotalCallerTipsText"},
      TotalCallerPriceText{this, "TotalCallerPriceText"};
  Element<Button> UncallerViewPopupBtn{this, "UncallerViewPopupBtn"},
      UncallerViewDismissBtn{this, "UncallerViewDismissBtn"},
      UncallerViewMask{this, "UncallerViewMask"};
  ListOf<UnionAuctionCallerView> callers{this, "callers"};
  ListOf<UnionAuctionUncallerView> uncallers{this, "uncallers"};
  // Null until the first sale arrives. Each load that brings a sale replaces it, and RaiseCups and
  // Buy edit it in between.
  Ptr<UnionAuctionData> data;
  // The mood on display, empty before the first sale. It keeps repeated loads from starting the
  // speech over.
  std::optional<size_t> shownMood;
};

SCREEN(UnionAuctionUI)
