#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

struct HealingRoomInfo;

// A dialog inside the healing room, which reads the player's energy each time it is shown.
class HealingPopup : public ElementHost {
  COMPONENT_BASE(HealingPopup, ElementHost)
 public:
  bool OnCloseTap() override;

 protected:
  void OnActivate() override;
  virtual void Clear() = 0;
  virtual void ShowRoom(const HealingRoomInfo& room) = 0;

 private:
  int32_t openings = 0;  // tells the reply to an earlier opening from the one awaited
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
};
