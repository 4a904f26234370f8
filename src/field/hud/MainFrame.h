#pragma once

#include "engine/anim/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/common/CurrencyCollect.h"

class BuildEquipment;
struct SellEquipmentData;

// What stands around the battlefield.
class MainFrame : public UIView {
  COMPONENT(MainFrame, UIView)
 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  // A number that runs to its new value.
  struct Counter {
    int64_t shown = -1;
    Tween running;
  };
  void CountUpTo(Counter& counter, Text* text, int64_t value);
  void ShowProps();
  void ShowLevel();
  void UpdateForgeRedPoint();
  void ShowStrength();
  void StartPursuit();
  void ShowBosses();
  void ShowGain(const List<Ptr<SellEquipmentData>>& sold);

  Element<Text> playerName{this, "playerName"}, levelText{this, "levelText"},
      goldText{this, "goldText"}, gemText{this, "gemText"}, powerText{this, "powerText"},
      chestLevelText{this, "chestLevelText"}, staminaText{this, "staminaText"},
      bossText{this, "bossText"}, bossCount{this, "bossCount"};
  Element<Node> bossCard{this, "bossCard"}, bossBadge{this, "bossBadge"},
      forgeNews{this, "forgeNews"};
  Element<Slider> bossProgress{this, "bossProgress"};
  Element<CurrencyFloatCount> goldCount{this, "goldCount"}, expCount{this, "expCount"};
  Element<Button> callDevil{this, "callDevil"};
  Element<Image> autoBadge{this, "autoBadge"};

  Counter gold, gems, power;
  Ref<BuildEquipment> field;
};
