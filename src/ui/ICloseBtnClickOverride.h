#pragma once

#include <functional>
#include <utility>

#include "ui/UIContext.h"

// The base of screens whose opener may take over the close button, to bring the player back to
// itself. It applies to every control with operation="Close".
class ICloseBtnClickOverride : public UIView {
  COMPONENT_BASE(ICloseBtnClickOverride, UIView)
 public:
  // Runs once in place of closing the screen, so it has to close the screen itself.
  std::function<void()> CloseBtnClickOverride;

  // Returns whether there was an override to run.
  bool TryOverrideCloseBtnClick() {
    auto action = std::exchange(CloseBtnClickOverride, nullptr);
    if (action) action();
    return bool(action);
  }

  bool OnCloseTap() override { return TryOverrideCloseBtnClick() || UIView::OnCloseTap(); }
};
