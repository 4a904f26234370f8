#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "features/talents/TalentItem.h"
#include "ui/UIContext.h"
#include "ui/widgets/PriceLabel.h"

struct TalentDetail;

// One talent: its skill and bonuses, and the buttons that raise and field it.
class TalentDetailUIView : public UIView {
  COMPONENT(TalentDetailUIView, UIView)
 protected:
  void OnShow(int32_t id);
  void OnStart() override;

 private:
  void updateUI();
  void UpdateBonuses(const TalentDetail& talent);
  void UpgradeBtnClick();
  void ConnectButtons();

  int32_t talentId = 0;
  Element<Text> TalentName{this, "TalentName"}, ShareName{this, "ShareName"};
  Element<Text> TalentLevel{this, "TalentLevel"};
  Element<Text> QualityName{this, "QualityName"}, QualityLevel{this, "QualityLevel"};
  Element<Text> BattleEffectText{this, "BattleEffectText"};
  Element<Text> UpgradeLevelTips{this, "UpgradeLevelTips"};
  Element<Text> UpgradeInfoTips{this, "UpgradeInfoTips"};
  Element<Image> QualityIcon{this, "QualityIcon"}, halo{this, "halo"};
  Element<SkeletonGraphic> TalentSkeletonAnim{this, "TalentSkeletonAnim"};
  Element<SkeletonGraphic> ShareFigure{this, "ShareFigure"};
  Element<SkeletonGraphic> upgradeEffect{this, "upgradeEffect"};
  Element<TalentItem> nextTalentItem{this, "NextTalentItem"};
  Element<Node> NoTextObject{this, "NoTextObject"}, BonusObject{this, "BonusObject"};
  Element<Button> UpBtn{this, "UpBtn"}, DownBtn{this, "DownBtn"}, TipBtn{this, "TipBtn"};
  Element<Button> UpgradeBtn{this, "UpgradeBtn"}, UnlockBtn{this, "UnlockBtn"};
  Element<PriceLabel> upgradePrice{this, "upgradePrice"}, unlockPrice{this, "unlockPrice"};
  Element<Node> ShareBtn{this, "ShareBtn"};
  Element<TalentBonus> bouns[4] = {
      {this, "Bonus0"}, {this, "Bonus1"}, {this, "Bonus2"}, {this, "Bonus3"}};
};

SCREEN(TalentDetailUI)
