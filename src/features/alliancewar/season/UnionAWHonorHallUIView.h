#pragma once

#include "features/alliancewar/season/RankingRows.h"
#include "ui/UIContext.h"

// The season's best guild and best player.
class UnionAWHonorHallUIView : public UIView {
  COMPONENT(UnionAWHonorHallUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowBestPlayer(const Ptr<UnionAWPlayerRankingData>& player);
  void ShowBestGuild(const UnionAWInforData& guild);

  Element<Button> HallOfFrameBtn{this, "HallOfFrameBtn"};
  Element<Top3PlayerAppearance> Top1Warrior{this, "Top1Warrior"};
  Element<Text> Top1WarriorName{this, "Top1WarriorName"};
  Element<Text> Top1WarriorName2{this, "Top1WarriorName2"};
  Element<Text> Top1WarriorPointTxt{this, "Top1WarriorPointTxt"};
  Element<Image> Top1WarriorAvatar{this, "Top1WarriorAvatar"};
  Element<Image> AllianceFlag{this, "AllianceFlag"}, AllianceFlag2{this, "AllianceFlag2"};
  Element<Text> AllianceName{this, "AllianceName"}, AllianceName2{this, "AllianceName2"};
  Element<Text> AlliancePoint{this, "AlliancePoint"};
};
SCREEN(UnionAWHonorHallUI)
