#pragma once

#include <vector>

#include "engine/anim/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/common/CurrencyCollect.h"

class BuildEquipment;
struct EquipmentData;
struct SellEquipmentData;

// A worn piece, or an empty place for one.
class FieldSlot : public ElementHost {
  COMPONENT(FieldSlot, ElementHost)
 public:
  void Show(const Ptr<EquipmentData>& piece);

 private:
  Element<Image> icon{this, "icon"};
  Element<Node> stars{this, "stars"};
  Element<Text> level{this, "level"};
};

// What stands around the battlefield.
class MainFrame : public UIView {
  COMPONENT(MainFrame, UIView, slots)
 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  // A number that runs to its new value.
  struct Counter {
    int64_t shown = -1;
    Tween running;
  };
  void Count(Counter& counter, Text* text, int64_t value);
  void ShowProps();
  void ShowLevel();
  void ShowStrength();
  void StartPursuit();
  void ShowBosses();
  void ShowSlot(int32_t slot);
  void ShowGain(const List<Ptr<SellEquipmentData>>& sold);

  Element<Text> playerName{this, "playerName"}, levelText{this, "levelText"},
      goldText{this, "goldText"}, gemText{this, "gemText"}, powerText{this, "powerText"},
      attackText{this, "attackText"}, lifeText{this, "lifeText"}, defenceText{this, "defenceText"},
      speedText{this, "speedText"}, chestLevelText{this, "chestLevelText"},
      staminaText{this, "staminaText"}, bossText{this, "bossText"}, bossCount{this, "bossCount"};
  Element<Node> bossCard{this, "bossCard"}, bossBadge{this, "bossBadge"};
  Element<Slider> bossProgress{this, "bossProgress"};
  Element<CurrencyFloatCount> goldCount{this, "goldCount"}, expCount{this, "expCount"};
  Element<Button> callDevil{this, "callDevil"};
  Element<Image> autoBadge{this, "autoBadge"};

  std::vector<Ref<FieldSlot>> slots;
  Counter gold, gems, power;
  Ref<BuildEquipment> field;
};
