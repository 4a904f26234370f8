#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "engine/ui/StateSwitcher.h"
#include "engine/ui/Text.h"
#include "features/hero/HeroOnCircle.h"
#include "ui/UIContext.h"

struct HealingRoomInfo;

// Shows the player's energy on the map, and restores it from the reserve, by fruit or by a reset.
class DKPopupHealingRoomUIView : public UIView {
  COMPONENT(DKPopupHealingRoomUIView, UIView)
 protected:
  void OnStart() override;
  void Dispose() override;

 private:
  void UpdateText();
  void ShowRoom(const HealingRoomInfo& room);
  void ShowHealed();
  void ReplenishOnClick();
  void ResetEnergyByPower();
  void ClickUseDragonFruit();
  void ClickUse(int32_t count);

  Element<Text> Recovery{this, "Recovery"}, MaxEnergy{this, "MaxEnergy"}, Power{this, "Power"};
  Element<Text> CurrentEnergy{this, "CurrentEnergy"}, EnergyReserve{this, "EnergyReserve"};
  Element<Text> Requirement{this, "Requirement"};
  Element<Image> ImageFill{this, "ImageFill"};
  Element<StateSwitcher> weaknessState{this, "WeaknessState"};
  Element<Button> HealingBtn{this, "HealingBtn"}, ResetEnergyBtn{this, "ResetEnergyBtn"};
  Element<Button> DragonFruitUseBtn{this, "DragonFruitUseBtn"};
  Element<Node> replenishPopup{this, "ReplenishPopup"}, weaknessPopup{this, "WeaknessPopup"};
  Element<HeroPreview> hero{this, "Hero"};
  Element<SkeletonGraphic> healEffect{this, "HealEffect"};

  bool isFull = false, isReserveEmpty = false;
  int64_t missingToCap = 0;  // what a reset would fill up
};

SCREEN(DKPopupHealingRoomUI, .Layer = UILayer::Top, .ScreenFillRate = 100)
