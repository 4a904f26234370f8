#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"

// The chance of one quality, and what an arousal would raise it to.
class DsQualityLabelItem : public ElementHost {
  COMPONENT(DsQualityLabelItem, ElementHost)
 public:
  void Show(int32_t quality, float curV, float newV);

 private:
  Element<Text> QualityNameText{this, "QualityNameText"}, CurText{this, "CurText"},
      NextText{this, "NextText"};
  Element<Image> swatch{this, "swatch"};
  Element<Node> ArrowIcon{this, "ArrowIcon"};
};

// Spends sparks to make the better qualities more likely.
class DsArouseUIView : public UIView {
  COMPONENT(DsArouseUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void SetCount(int64_t wanted);
  void Arouse();

  int64_t count = 0, MaxCount = 0;
  Element<Text> OwnText{this, "OwnText"}, UseText{this, "UseText"},
      CurArouseCountText{this, "CurArouseCountText"};
  Element<Slider> slider{this, "Slider"};
  Element<Button> Confirm{this, "Confirm"}, AddBtn{this, "AddBtn"}, MinusBtn{this, "MinusBtn"};
};

SCREEN(DsArouseUI)

// Reminds the player of unspent sparks before a build.
class DsArouseConfirmDialogUIView : public UIView {
  COMPONENT(DsArouseConfirmDialogUIView, UIView)
 public:
  static constexpr auto kQuestion = "SoulSparks";  // see SettingDataManager::IsSilenced

  // Gets true to build all the same, and false to arouse first. Closing gives no answer.
  std::function<void(bool builds)> ActionCallback;

 protected:
  void OnShow(std::string text);

 private:
  void Reply(bool builds);

  Element<Text> Content{this, "Content"};
  Element<Toggle> CheckBox{this, "CheckBox"};
  Element<Button> Confirm{this, "Confirm"}, CancelBtn{this, "CancelBtn"};
};

SCREEN(DsArouseConfirmDialogUI)
