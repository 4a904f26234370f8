#pragma once

#include <set>

#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/PriceLabel.h"

struct RechargeConfig;

// An offer of the top-up tab.
class PayItem : public ElementHost {
  COMPONENT(PayItem, ElementHost)
 public:
  void Show(const Ptr<RechargeConfig>& offer, int32_t index);
  void ShowFirstTips(bool isFirstPurchase);

 private:
  Element<Node> Tips{this, "Tips"}, shelf{this, "shelf"};
  Element<Image> Icon{this, "Icon"};
  Element<Text> GetText{this, "GetText"}, MessageText{this, "MessageText"};
  Element<PriceLabel> PayText{this, "PayText"};
};

// The page of the shop that sells gems for star diamonds.
class PayTabContainer : public UIView {
  COMPONENT(PayTabContainer, UIView)
 protected:
  void OnStart() override;

 private:
  void UpdateDiamondUI();
  bool IsShowFirstTips(int32_t rechargeId) const { return !DiamondPaidList.contains(rechargeId); }
  void PayAction(const Ptr<RechargeConfig>& offer);
  void HandleDiamondPaySuccess(int32_t rechargeId);

  ListOf<PayItem> DiamondList{this, "DiamondList"};
  std::set<int32_t> DiamondPaidList;  // the offers whose first purchase is done
};
