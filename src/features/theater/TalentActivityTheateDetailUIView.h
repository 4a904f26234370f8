#pragma once

#include "engine/anim/Figures.h"
#include "features/backpack/GoodsCells.h"
#include "features/theater/TalentActivityTheatePickUIView.h"
#include "ui/widgets/PriceLabel.h"

struct GenieTheaterConfig;

// A show before it starts: its cast on the stage, and what it will bring. It closes when the show
// is no longer on offer.
class TalentActivityTheateDetailUIView : public UIView {
  COMPONENT(TalentActivityTheateDetailUIView, UIView)
 public:
  void OnShow(int32_t place) { index = place; }  // in the offer

 protected:
  void OnStart() override;

 private:
  bool IsOnOffer();
  void Draw();
  void ShowSlots();
  void OpenPicker();
  void StartShow();

  int32_t index = 0;
  bool hasPlayed = false;  // the result, which comes over this screen, closes it
  Ptr<GenieTheaterConfig> config;
  List<int32_t> PickTalentIds;  // in the order of the slots

  Element<Image> Icon{this, "Icon"};
  Element<Text> txtTitle{this, "txtTitle"}, FireRewardText{this, "FireRewardText"};
  Element<GoodsCells> PropsGroup{this, "PropsGroup"};
  Element<Button> StartBtn{this, "StartBtn"};
  Element<PriceLabel> price{this, "price"};
  Element<TalentActivityTheatePickItem> TalentItems[3] = {
      {this, "TalentItem0"}, {this, "TalentItem1"}, {this, "TalentItem2"}};
  Element<SkeletonGraphic> skeletons[3] = {
      {this, "TalentSkeleton0"}, {this, "TalentSkeleton1"}, {this, "TalentSkeleton2"}};
};

SCREEN(TalentActivityTheateDetailUI)
