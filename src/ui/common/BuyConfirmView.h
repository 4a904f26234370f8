#pragma once

#include "engine/base/Signal.h"
#include "ui/UIContext.h"

// The base of the shops' quantity dialogs, through which any opener learns what the player chose.
class BuyConfirmView : public UIView {
  COMPONENT_BASE(BuyConfirmView, UIView)
 public:
  // Called with the offer's `ConfigId` and the count.
  Signal<int32_t, int64_t> BuyConfirmCallback;
};
