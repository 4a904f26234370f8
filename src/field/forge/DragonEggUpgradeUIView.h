#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"
#include "ui/widgets/PriceLabel.h"

struct OpenQualityConfig;

// How often the forge draws a quality, at this level and at the next.
class QualityProbability : public ElementHost {
  COMPONENT(QualityProbability, ElementHost)
 public:
  void Show(int32_t quality, const OpenQualityConfig& now, const OpenQualityConfig& then);
  // Lets a light cross the row after `delay` seconds.
  void PlaySweep(float delay);

 private:
  Element<Text> Name{this, "Name"}, current{this, "current"}, next{this, "next"};
  Element<Image> Background{this, "Background"};
};

// The cell of an item that the forge finds from a certain level on.
class UnlockEquimentItem : public ElementHost {
  COMPONENT(UnlockEquimentItem, ElementHost)
 public:
  Element<PropsUI> cell{this, "cell"};
  Element<Text> levelText{this, "levelText"};
};

// Shows the odds at this forge level and the next, and starts or shortens the upgrade.
class DragonEggUpgradeUIView : public UIView {
  COMPONENT(DragonEggUpgradeUIView, UIView)
 protected:
  void OnStart() override;
  void OnActivate() override;
  void OnDeactivate() override;

 private:
  void ConnectButtons();
  void updateUI();
  void ShowOdds();
  void FillUnlocks();
  void PlaySweep();
  void UpdateCountdown();
  void StartUpgrade();
  void OfferHourglasses();
  void OfferVideo();
  void OfferToShorten();
  void AskGuild();

  Element<Text> currentLevel{this, "currentLevelInDailog"}, nextLevel{this, "nextLevelInDailog"},
      toUpgradeTime{this, "toUpgradeTime"}, UpgradeTime{this, "UpgradeTime"},
      AccelerateItem{this, "AccelerateItem"}, AdTimeText{this, "AdTimeText"};
  Element<PriceLabel> UpgradeGold{this, "UpgradeGold"},
      priceWithoutVideo{this, "priceWithoutVideo"};
  Element<Node> Qualitys{this, "Qualitys"}, upgradePanel{this, "UpgradePanel"},
      acceleratePanel{this, "AcceleratePanel"}, UnlockContainer{this, "UnlockContainer"},
      UnlockPopup{this, "UnlockPopup"}, nextLevelArrow{this, "nextLevelArrow"},
      upgradeDuration{this, "upgradeDuration"}, highestLevelNote{this, "highestLevelNote"};
  Element<Button> UpgradeBtn{this, "UpgradeBtn"}, AdBtn{this, "AdBtn"},
      UnionHelpBth{this, "UnionHelpBth"}, AccelerateBtn{this, "AccelerateBtn"},
      UnlockPopupBtn{this, "UnlockPopupBtn"}, PayBtn{this, "PayBtn"};
  Ref<UIContext> offer;  // to shorten the upgrade for gems or a video
};

SCREEN(DragonEggUpgradeUI)
