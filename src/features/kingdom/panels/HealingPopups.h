#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

struct HealingRoomInfo;

// A dialog inside the healing room, about the player's energy.
class HealingPopup : public UIView {
  COMPONENT_BASE(HealingPopup, UIView)
 public:
  bool OnCloseTap() override;

 protected:
  void OnActivate() override { Clear(); }
  void OnStart() override;
  virtual void Clear() = 0;
  virtual void ShowRoom(const HealingRoomInfo& room) = 0;
};

// Chooses how much of the reserve becomes energy.
class DKPopupReplenishEnergy : public HealingPopup {
  COMPONENT(DKPopupReplenishEnergy, HealingPopup)
 protected:
  void OnBind() override;
  void Clear() override;
  void ShowRoom(const HealingRoomInfo& room) override;

 private:
  void Slide(float value);
  void Increase();
  void Decrease();
  void UseBtnOnClick();

  Element<Slider> slider{this, "Slider"};
  Element<Text> energyTxt{this, "energyTxt"};
  Element<Button> IncreaseBtn{this, "IncreaseBtn"}, DecreaseBtn{this, "DecreaseBtn"};
  Element<Button> UseBtn{this, "UseBtn"};
};

// Explains the weakness that follows a defeat, and counts it down.
class PopupWeaknessDescription : public HealingPopup {
  COMPONENT(PopupWeaknessDescription, HealingPopup)
 protected:
  void Clear() override;
  void ShowRoom(const HealingRoomInfo& room) override;

 private:
  Routine CountDown(int64_t remaining);
  void ResetState();

  Element<Text> status{this, "status"}, description{this, "description"};
  RoutineHandle countdown;
};
