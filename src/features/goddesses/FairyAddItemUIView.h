/*
 * Declares a screen that keeps three counts beside a slider, two stepping buttons and a use
 * button, with a public callback for other code to set.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// Turns sea breezes into energy for world tours.
class FairyAddItemUIView : public UIView {
  COMPONENT(FairyAddItemUIView, UIView)
 public:
  OwnedCallback<> TravelCountRefreshAction;

 protected:
  void OnStart() override;

 private:
  void Recount();
  void updateUI();
  void ShowUse();
  void AddBtnClick();
  void ReduceBtnClick();
  void UseButtonClick();

  // Wider than max and use, so a figure taken from it must be limited before it is narrowed.
  int64_t own = 0;
  int32_t max = 0, use = 0;
  Element<Text> OwnText{this, "OwnText"}, UseText{this, "UseText"};
  Element<Slider> UseSlider{this, "UseSlider"};
  Element<Button> AddBtn{this, "AddBtn"}, ReduceBtn{this, "ReduceBtn"},
      UseButton{this, "UseButton"};
};

SCREEN(FairyAddItemUI)
