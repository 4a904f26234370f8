#pragma once

#include "features/packs/RechargePackageItem.h"
#include "ui/UIContext.h"
#include "ui/widgets/Countdown.h"

// A pack's card, whose button follows its position among the packs sorted by id.
class DKPackageItem : public RechargePackageItem {
  COMPONENT(DKPackageItem, RechargePackageItem)
 public:
  Element<Button> FreeBtn{this, "FreeBtn"}, AdsBtn{this, "AdsBtn"}, GemBtn{this, "GemBtn"};

  void SetData(const Ptr<DailyRechargeItemData>& data, int32_t index);

 private:
  Element<PackPriceLabel> gemPrice{this, "GemPriceText"};
};

// The guild war's daily packs.
class DezariDozerorPakageUIView : public UIView {
  COMPONENT(DezariDozerorPakageUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void initNormalData(const List<Ptr<DailyRechargeItemData>>& entries);
  void AddCard(const Ptr<DailyRechargeItemData>& entry, int32_t index);
  void WatchVideo(std::function<void()> onReward);
  void RearrangeList();

  Element<Node> itemHolder{this, "ItemHolder"}, emptyState{this, "emptyState"};
  Element<Countdown> timeRemain{this, "TimeRemain"};
  std::vector<Ptr<DailyRechargeItemData>> packs;
};

SCREEN(DezariDozerorPakageUI, .Layer = UILayer::Top)
