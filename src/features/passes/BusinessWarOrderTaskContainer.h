#pragma once

#include "features/eventwidgets/BusinessRechargeItem.h"
#include "features/passes/TimedPage.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/PriceLabel.h"

struct WarOrderTaskData;

namespace Passes {
bool HasClaimableTask(const WarOrderTaskData& reply);
}

// The tasks of the season pass, whose rewards move its level track. It sells that track too.
class BusinessWarOrderTaskContainer : public TimedPage {
  COMPONENT(BusinessWarOrderTaskContainer, TimedPage)
 public:
  void Request() override;

 protected:
  void OnStart() override;

 private:
  void InitView(const WarOrderTaskData& reply);
  void UpdateBtn();
  void OnWarOrderChange();

  ListOf<BusinessRechargeItem> tasks{this, "tasks"};
  Element<Text> ProText{this, "ProText"};
  Element<Button> BuyBtn{this, "BuyBtn"};
  Element<PriceLabel> price{this, "price"};
  Element<Node> BoughtTips{this, "BoughtTips"};
  std::optional<bool> isBought;  // none until the first reply
};
