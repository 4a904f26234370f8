#pragma once

#include "engine/ui/Toggle.h"
#include "features/bay/ShanGuListItem.h"
#include "ui/UIContext.h"
#include "ui/widgets/PriceLabel.h"

struct ResCollectionData;

// The six lanes of a bay and the player's sailors: what the own bay and a visited one share.
class BayView : public UIView {
  COMPONENT_BASE(BayView, UIView)
 protected:
  void OnStart() override;
  virtual void Reload() = 0;
  virtual void ShowSailors();
  void ShowNodes(const ResCollectionData& bay);

  Element<Button> CloseBtn{this, "CloseBtn"}, StaffBtn{this, "StaffBtn"},
      SnatchBtn{this, "SnatchBtn"};
  Element<ShanGuListItem> listItems[6] = {{this, "ShanGuListItem0"}, {this, "ShanGuListItem1"},
                                          {this, "ShanGuListItem2"}, {this, "ShanGuListItem3"},
                                          {this, "ShanGuListItem4"}, {this, "ShanGuListItem5"}};

 private:
  Element<Text> AllCountText{this, "AllCountText"}, FreeCountText{this, "FreeCountText"};
  Element<Node> FreeObject{this, "FreeObject"};
};

// The player's own bay. It claims what the sailors have brought ashore.
class ShanGuUIView : public BayView {
  COMPONENT(ShanGuUIView, BayView)
 public:
  // Replaces the free nodes for a video, which the shipped view doesn't offer.
  void AdRefresh();

 private:
  void OnStart() override;
  void Reload() override;
  void ShowSailors() override;
  void RefreshNodes();

  Element<Button> RefreshBtn{this, "RefreshBtn"}, LogBtn{this, "LogBtn"};
  Element<PriceLabel> refreshPrice{this, "refreshPrice"};
};
SCREEN(ShanGuUI)

// Another player's bay. Closing it leads back to the snatch list.
class ShanGuOtherUIView : public BayView {
  COMPONENT(ShanGuOtherUIView, BayView)
 public:
  void OnShow(std::string owner);
  void OnHide() override;
  void updateUIWithOwnId(std::string owner);

 private:
  void OnStart() override;
  void Reload() override;
  void ShowSailors() override;

  Element<Text> TitleText{this, "TitleText"};
  Element<Node> StaffTipsMask{this, "StaffTipsMask"};
  std::string ownerId;
};
SCREEN(ShanGuOtherUI)

// Shows the gains that were just claimed, as counts by item.
class ShanGuRewardUIView : public UIView {
  COMPONENT(ShanGuRewardUIView, UIView)
 public:
  void OnShow(Map<int32_t, int64_t> gains) { props = gains; }

 private:
  void OnStart() override;

  Element<Node> RewardPropsRoot{this, "RewardPropsRoot"};
  Element<PropsUI> PropObject{this, "PropObject"};
  Element<Text> hint{this, "AutoCloseText"};
  Map<int32_t, int64_t> props;
};
SCREEN(ShanGuRewardUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .Kind = ScreenKind::Gain)
