#pragma once

#include "features/packs/RechargePackageItem.h"
#include "ui/UIContext.h"
#include "ui/widgets/Countdown.h"

// The card of a pack, which is free, or costs a video, gems or star diamonds.
class DKPackageItem : public RechargePackageItem {
  COMPONENT(DKPackageItem, RechargePackageItem)
 public:
  // How it is paid follows from its place among all packs by their ids.
  void ShowButton(const DailyRechargeItemData& pack, int64_t place);
  static constexpr int64_t kVideoPlace = 1;

 private:
  Element<Node> FreeBtn{this, "FreeBtn"}, AdsBtn{this, "AdsBtn"}, GemBtn{this, "GemBtn"};
  Element<PackPriceLabel> gemPrice{this, "GemPriceText"};
};

// The guild war's daily packs.
class DezariDozerorPakageUIView : public UIView {
  COMPONENT(DezariDozerorPakageUIView, UIView)
 protected:
  void OnStart() override;

 private:
  int64_t PlaceOf(const DailyRechargeItemData& pack) const;
  void Buy(int32_t packId);
  void WatchVideo(int32_t packId);

  std::vector<Ptr<DailyRechargeItemData>> offered;
  ListOf<DKPackageItem> packs{this, "ItemHolder"};
  Element<Countdown> timeRemain{this, "TimeRemain"};
};

SCREEN(DezariDozerorPakageUI, .Layer = UILayer::Top)
