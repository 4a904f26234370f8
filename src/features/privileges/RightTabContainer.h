#pragma once

#include "features/backpack/GoodsCells.h"
#include "features/privileges/PrivilegeLine.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/PriceLabel.h"

// What both monthly cards show: the view <MonthlyCard/>.
class MonthlyCardItem : public ElementHost {
  COMPONENT(MonthlyCardItem, ElementHost)
 public:
  Element<Button> ReveiceBtn{this, "ReveiceBtn"};

  // `end` is in Unix seconds.
  void Show(bool isHeld, int64_t end, bool isClaimed, const RewardList& daily);

 private:
  Element<Node> UnGetTips{this, "UnGetTips"}, GotTips{this, "GotTips"}, Got{this, "Got"};
  Element<Countdown> LastTimeText{this, "LastTimeText"};
  Element<GoodsCells> dailyGoods{this, "dailyGoods"};
};

// The page of the monthly cards. Only the first is for sale.
class RightTabContainer : public UIView {
  COMPONENT(RightTabContainer, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowCards();
  void BuyFirstCard();

  Element<MonthlyCardItem> card1{this, "card1"}, card2{this, "card2"};
  Element<Button> Pay1Btn{this, "Pay1Btn"};
  Element<PriceLabel> price{this, "price"};
  Element<GoodsCells> boughtGoods{this, "boughtGoods"};
  ListOf<PrivilegeLine> privileges{this, "privileges"};
};
