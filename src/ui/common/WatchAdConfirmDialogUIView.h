#pragma once

#include "engine/base/Hook.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// Offers something for a price or for watching a video. Without `costId` no price is shown. Who
// can't pay it is led to where the item is found.
class WatchAdConfirmDialogUIView : public UIView {
  COMPONENT(WatchAdConfirmDialogUIView, UIView)
 public:
  std::function<void()> confirmCallback;  // the player pays
  std::function<void()> cancelCallback;   // the video has been watched

  // Shows a rewarded video and calls back when it has earned its reward; false when none is ready.
  // Supplied by features/ads/.
  static inline Hook<bool(const std::function<void()>& onReward)> ShowVideo;

 protected:
  void OnShow(std::string text, int32_t costId = 0, int64_t cost = 0);
  void OnStart() override;

 private:
  Element<Button> watchBtn{this, "CancelBtn"}, payBtn{this, "Confirm"};
  Element<Text> Content{this, "Content"}, DiamondText{this, "DiamondText"};
  Element<Image> CostIcon{this, "CostIcon"};
  int32_t costItem = 0;
  int64_t costCount = 0;
};

SCREEN(WatchAdConfirmDialogUI)
