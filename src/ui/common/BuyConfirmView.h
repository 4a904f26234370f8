#pragma once

#include "engine/base/Signal.h"
#include "engine/ui/Button.h"
#include "ui/UIContext.h"

// The base of the shops' quantity dialogs, through which any opener learns what the player chose.
class BuyConfirmView : public UIView {
  COMPONENT_BASE(BuyConfirmView, UIView)
 public:
  // Called with the offer's `ConfigId` and the count.
  Signal<int32_t, int64_t> BuyConfirmCallback;

  // Hands the choice in a dialog that has just been opened to `buy`, unless the opener has closed.
  static void WhenChosen(UIContext* dialog, ElementHost* opener,
                         std::function<void(int32_t configId, int64_t count)> buy);
};
