#pragma once

#include "engine/base/Hook.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"

// A question that the player confirms or cancels, and the one question before anything is bought:
//
//   AskUnlessSilenced({.saveKey = "DragonPlace",
//                      .content = Localize("Common/slot_unlock"),
//                      .costId = Props::Gems,
//                      .cost = 175,
//                      .onConfirm = [] { Commands::BuyBagSize(); }});
//
// Texts that are left out stay as in the view file. The button whose tap asks waits for what the
// answer sends.
struct AlertArguments {
  // The key under which the player may silence the question until midnight, for prices up to the
  // one that he agrees to.
  std::string saveKey;
  std::string content, title, cancel, confirm;
  // The item to pay with, how many, and the item that is bought. Who has too few is led to where
  // the first is found.
  int32_t costId = 0;
  int64_t cost = 0;
  int32_t targetId = 0;
  FIELDS(saveKey, content, title, cancel, confirm, costId, cost, targetId)

  std::function<std::string()> contentNow;  // in place of `content`, for one that counts down
  // For a price that other purchases raise. When it has risen, the player is asked anew.
  std::function<int64_t()> costNow;
  Ref<ElementHost> asker;  // if given, the question closes with it
  std::function<void()> onConfirm, onCancel, onClose;
  // Offers a video in place of the price, where there are videos. It is rewarded so.
  std::function<void()> onVideo;
  // The text of the box, in place of "Don't ask again today".
  std::string box;
  // For a box of the opener's own, who hears of it when the player confirms.
  bool isBoxTicked = false;
  std::function<void(bool isTicked)> onBox;
};

// Opens the question, with its price if it has one. One that the player has silenced for today
// counts as confirmed, and none is opened. A price in gems or star diamonds must have been read:
// when a key asks, or a busy finger that has just come upon it, the question comes all the same,
// and no key confirms it.
UIContext* AskUnlessSilenced(const AlertArguments& question);

class CommonAlertUIView : public UIView {
  COMPONENT(CommonAlertUIView, UIView)
 public:
  bool OnCloseTap() override;
  void DoUpdate() override;

 protected:
  void OnShow(AlertArguments question);
  void OnStart() override;
  virtual void ShowCost() {}

  AlertArguments alert;
  Element<Toggle> tglNoTips{this, "tglNoTips"};
  Element<Button> btnConfirm{this, "btnConfirm"};

 private:
  void ShowContent();
  Routine Confirm();
  void Agree();

  bool refusesKeys = false;
  Element<Button> btnCancel{this, "btnCancel", true};
  Element<Text> txtTitle{this, "txtTitle"}, txtContent{this, "txtContent"};
  Element<Text> txtCancel{this, "txtCancel", true}, txtConfirm{this, "txtConfirm"};
  Element<Text> txtNoTips{this, "txtNoTips"};
};

SCREEN(CommonAlertUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false)

class CommonBuyAlertUIView : public CommonAlertUIView {
  COMPONENT(CommonBuyAlertUIView, CommonAlertUIView)
 protected:
  void OnShow(AlertArguments question);
  void ShowCost() override;

 private:
  Element<Text> txtCost{this, "txtCost"}, txtOwned{this, "txtOwned"};
  Element<Image> imgReplace{this, "imgReplace"}, imgCost{this, "imgCost"};
};

SCREEN(CommonBuyAlertUI, .Layer = UILayer::Top, .HideDragonGrid = false)

// The same question when a video may be watched instead of paying.
class WatchAdConfirmDialogUIView : public CommonBuyAlertUIView {
  COMPONENT(WatchAdConfirmDialogUIView, CommonBuyAlertUIView)
 public:
  // Supplied by features/ads/. The first shows a rewarded video and calls back when it has earned
  // its reward; false when none is ready.
  static inline Hook<bool(const std::function<void()>& onReward)> ShowVideo;
  static inline Hook<bool()> HasVideos;

 protected:
  void OnStart() override;

 private:
  Element<Button> btnVideo{this, "btnVideo"};
};

SCREEN(WatchAdConfirmDialogUI, .Layer = UILayer::Top, .HideDragonGrid = false)
