#pragma once

#include "features/dragons/DragonWidgets.h"
#include "ui/lists/ListOf.h"

// Lets the player choose the partner of a dragon among all the others.
class DragonCooperateUIView : public UIView {
  COMPONENT(DragonCooperateUIView, UIView)
 protected:
  void OnShow(int64_t dragonId) { mainId = dragonId; }
  void OnStart() override;

 private:
  void Show(const Ptr<DragonDetail>& main);
  void ShowCandidate(const Ptr<DragonDetail>& candidate);
  bool IsPartner(const DragonDetail& dragon) const;

  ListOf<SelectDragonItem> dragonItems{this, "DragonsContainer"};
  Element<Node> candidateSheet{this, "candidateSheet"};
  Element<Button> UpBtn{this, "UpBtn"}, ProbablityTipsBtn{this, "ProbablityTipsBtn"};
  Element<Text> UpBtnText{this, "UpBtnText"}, DragonAmountText{this, "DragonAmountText"},
      DragonSkillDesc{this, "DragonSkillDesc"}, ProbablityText{this, "ProbablityText"},
      Probablity2Text{this, "Probablity2Text"};
  Element<SkeletonGraphic> DragonSkeleton{this, "DragonSkeleton"};
  Element<DragonLevelPanel> LevelBackground{this, "LevelBackground"};
  Element<Image> SkillDescQualityIcon{this, "SkillDescQualityIcon"};
  Element<DragonPercentages> percentages{this, "percentages"};
  Element<DragonSkillSlots> entries{this, "entries"};

  int64_t mainId = 0;
  Ptr<DragonDetail> mainDragonData;
  int64_t BattleDragonId = -1;  // the candidate on display
};

SCREEN(DragonCooperateUI)
