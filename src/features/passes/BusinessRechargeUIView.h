#pragma once

#include "features/eventwidgets/BusinessRechargeItem.h"
#include "features/passes/TimedPage.h"
#include "records/Passes.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/Tabs.h"

struct AccumulatePayData;

namespace Passes {
bool HasClaimableStep(const AccumulatePayData& reply);
}

// A ladder of rewards for star diamonds spent, with a free gift for each day. `type` is 1 for the
// season's ladder and 2 for the day's.
class BusinessRechargeContainer : public TimedPage {
  COMPONENT(BusinessRechargeContainer, TimedPage, type)
 public:
  std::function<void()> onEnded;  // the server has no time left for this ladder

  void Request() override;
  const Passes::Ladder& Ladder() const { return Passes::kLadders[type == 1 ? 0 : 1]; }

 protected:
  void OnStart() override;

 private:
  void updateView(const AccumulatePayData& reply);
  void ShowDailyGift(bool isClaimed);

  int32_t type = 1;
  ListOf<BusinessRechargeItem> steps{this, "steps"};
  Element<GoodsCells> goodsItem{this, "goodsItem"};
};

// Both ladders, each until its time runs out.
class BusinessRechargeUIView : public UIView {
  COMPONENT(BusinessRechargeUIView, UIView)
 public:
  void DoUpdate() override;

 protected:
  void OnStart() override;

 private:
  static constexpr int32_t kTabs = 2;
  BusinessRechargeContainer& PageOf(int32_t tab) { return tab == 0 ? *NormalTab : *SelectTab; }
  void ShowTabs();
  void CloseTab(int32_t tab);

  Element<TabBarGroup> TabBtns{this, "TabBtns"};
  Element<BusinessRechargeContainer> NormalTab{this, "NormalTab"}, SelectTab{this, "SelectTab"};
};

SCREEN(BusinessRechargeUI, .ScreenFillRate = 100)
