#pragma once

#include "engine/anim/Figures.h"
#include "features/backpack/GoodsCells.h"
#include "features/theater/TalentActivityTheatePickUIView.h"
#include "ui/widgets/PriceLabel.h"

struct GenieTheaterConfig;
struct ShowTalentData;

// A show before it starts: its cast on the stage, and what it will bring.
class TalentActivityTheateDetailUIView : public UIView {
  COMPONENT(TalentActivityTheateDetailUIView, UIView)
 public:
  void OnShow(Ptr<ShowTalentData> show);

 protected:
  void OnStart() override;

 private:
  void ShowSlots();
  void OpenPicker();
  void StartShow();

  Ptr<ShowTalentData> data;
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
