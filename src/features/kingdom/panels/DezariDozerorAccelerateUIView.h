#pragma once

#include <functional>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"

// Asks before gems are spent on a faster march. The opener's action or the march's end closes it.
class DezariDozerorAccelerateUIView : public UIView {
  COMPONENT(DezariDozerorAccelerateUIView, UIView)
 public:
  static constexpr auto kQuestion =
      "DontShowAcceleratePopUp";  // see SettingDataManager::IsSilenced
  static int32_t Price();

  void OnInitCompleted() override;
  void OnShow(std::function<void()> onConfirmCallback);

 private:
  void updateUI();

  Element<Button> confirmButton{this, "ConfirmButton"};
  Element<Toggle> checkbox{this, "CheckBox"};
  Element<Text> currencyText{this, "CurrencyText"};
};

SCREEN(DezariDozerorAccelerateUI, .Layer = UILayer::Top, .ScreenFillRate = 0)
