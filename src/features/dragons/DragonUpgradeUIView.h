/*
 * Declares the screen on which a dragon is upgraded and the one that shows what the upgrade
 * brought. The first holds a single record that its refresh handler replaces and its button
 * handlers read. The second keeps no record: it fills its elements once from the two it is shown
 * with.
 */
#pragma once

#include "features/dragons/DragonWidgets.h"
#include "ui/UIContext.h"
#include "ui/widgets/PriceLabel.h"

// One dragon with all that can be done to it.
class DragonUpgradeUIView : public UIView {
  COMPONENT(DragonUpgradeUIView, UIView)
 protected:
  void OnShow(int64_t dragonId);

 private:
  void Show(const Ptr<DragonDetail>& dragon);
  void Upgrade();
  void OpenStarUp();
  void AskToReset();
  void AskToSell();

  // Set by Show at each refresh, so the buttons act on the record that was last drawn.
  Ptr<DragonDetail> data;

  Element<Button> UpgradeBtn{this, "UpgradeBtn"}, EatBtn{this, "EatBtn"};
  Element<Button> ResetBtn{this, "ResetBtn"}, LetGoBtn{this, "LetGoBtn"};
  Element<SkeletonGraphic> DragonSkel{this, "DragonSkel"};
  Element<Image> QualityIcon{this, "QualityIcon"}, QualityIconBg{this, "QualityIconBg"};
  Element<Image> DragonNameBg{this, "DragonNameBg"};
  Element<Text> DragonName{this, "DragonName"}, LvText{this, "LvText"};
  Element<Text> SkillDesc{this, "SkillDesc"};
  Element<PriceLabel> DragonShitCount{this, "DragonShitCount"};
  Element<Node> stars{this, "stars"};
  Element<DragonPercentages> percentages{this, "percentages"};
  // Shows the bonuses in the record's OtherBonus list, apart from the three main percentages
  // above.
  Element<DragonSkillSlots> entries{this, "entries"};
};

SCREEN(DragonUpgradeUI)

// A dragon before and after the upgrade that raised its skill.
class DragonUpgradeSuccessUIView : public UIView {
  COMPONENT(DragonUpgradeSuccessUIView, UIView)
 public:
  std::function<void()> CloseAction;  // runs at the close button, before the screen closes

  bool OnCloseTap() override;

 protected:
  // `data` gives the old level and percentages as well as the name, figure and stars; `newData`
  // gives the new level, percentages and skill text.
  void OnShow(Ptr<DragonDetail> data, Ptr<DragonDetail> newData);

 private:
  Element<SkeletonGraphic> DragonSkel{this, "DragonSkel"};
  // The element is called "nameBanner" in the layout, unlike the field.
  Element<Image> banner{this, "nameBanner"};
  Element<Text> DragonName{this, "DragonName"}, SkillDesc{this, "SkillDesc"};
  Element<Text> LastlvText{this, "LastlvText"}, LvText{this, "LvText"};
  Element<DragonPercentages> percentages{this, "percentages"};
  Element<DragonPercentages> newPercentages{this, "newPercentages"};
  Element<DragonStarsView> Star1{this, "Star1"};
};

SCREEN(DragonUpgradeSuccessUI, .Layer = UILayer::Top, .Kind = ScreenKind::Gain)
