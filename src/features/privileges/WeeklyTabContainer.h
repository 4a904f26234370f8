#pragma once

#include "features/backpack/GoodsCells.h"
#include "progress/RedPointConst.h"
#include "ui/widgets/PriceLabel.h"

struct WeeklyCardData;

// A weekly card: the view <WeeklyCard/>. `card` is its row of RechargeConfig.
class WeeklyCardItem : public ElementHost {
  COMPONENT(WeeklyCardItem, ElementHost, card)
 public:
  void Show(const WeeklyCardData& cards);

 protected:
  void OnStart() override;

 private:
  void Claim();

  int32_t card = 0;
  Element<GoodsCells> BoughtProps{this, "BoughtProps"}, ReviceProps{this, "ReviceProps"};
  Element<Button> ReviceBtn{this, "ReviceBtn"}, BuyBtn{this, "BuyBtn"},
      RenewalBtn{this, "RenewalBtn"};
  Element<PriceLabel> price{this, "price"}, renewalPrice{this, "renewalPrice"};
  Element<Node> GotTips{this, "GotTips"}, BoughtTips{this, "BoughtTips"}, term{this, "term"};
  Element<Text> LastDayText{this, "LastDayText"};
};

// The page of the weekly cards, with a gift that everybody may take once a day.
class WeeklyTabContainer : public UIView {
  COMPONENT(WeeklyTabContainer, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowPage();

  Element<GoodsCells> dailyFreePropsItem{this, "dailyFreePropsItem"};
  Element<WeeklyCardItem> dragonWeeklyCardItem{this, "dragonWeeklyCardItem"},
      geniusWeeklyCardItem{this, "geniusWeeklyCardItem"};
};
