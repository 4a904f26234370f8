#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "features/mine/Mine.h"
#include "ui/UIContext.h"

// An attribute of a part, or the level from which parts have one in that place.
class MinecavesInfoAttrItem : public UIView {
  COMPONENT(MinecavesInfoAttrItem, UIView)
 public:
  enum class Marker { None, Up, Down, New };

  void SetData(const TreasureData::TreasureAttribute& attribute, Marker marker);
  void SetLocked(int32_t unlockLevel);
  void SetEmpty();

 private:
  void Show(const std::string& name, const std::string& value, bool isOpen, Marker marker);

  Element<Text> txtName{this, "txtName"}, txtAttr{this, "txtAttr"};
  Element<Image> imgUp{this, "imgUp"};
  Element<Node> imgNew{this, "imgNew"};
};

// The card of a part.
class MinecavesInfo : public ElementHost {
  COMPONENT(MinecavesInfo, ElementHost)
 public:
  // The markers tell how each attribute compares with those of `replaced`, which may be none.
  void SetData(TreasureData::TreasurePart& part, bool showsMarkers = false,
               const Mine::Part& replaced = {});
  void SetEmpty();

 private:
  void ShowFilled(bool isFilled);

  Element<Image> IconBg{this, "IconBg"}, Icon{this, "Icon"};
  Element<Text> LvText{this, "LvText"}, itemName{this, "itemName"},
      QualityText{this, "QualityText"}, partName{this, "partName"};
  Element<Node> attributeLabels{this, "attributeLabels"}, EmptyText{this, "EmptyText"},
      PowerObject{this, "PowerObject"}, shine{this, "shine", true};
};

// Shows the pending part beside the one that it would replace, and asks whether it is kept.
class MinecavesOpenUIView : public UIView {
  COMPONENT(MinecavesOpenUIView, UIView)
 public:
  // Questions that the player may silence.
  static constexpr auto kBeforeKeeping = "TreasureKeep", kBeforeDiscarding = "TreasureDiscard";

  void DoUpdate() override;

 protected:
  // Without `showsNext` the screen closes after one decision.
  void OnShow(bool showsNext = true) { AutoSell = showsNext; }
  void OnStart() override;
  void OnHide() override { CloseWarning(); }

 private:
  enum class Choice { Keep, Discard };

  void SetupData();
  void ShowPower(int64_t change);
  void Advise(Button* button, bool isAdvised);
  void Choose(Choice choice);
  void Send(Choice choice);
  void CloseWarning();

  Mine::Part newData;
  bool AutoSell = true;
  double nextPressTime = 0;
  Ref<UIContext> warning;

  Element<MinecavesInfo> oldCard{this, "minecavesInfo_0"}, newCard{this, "minecavesInfo_1"};
  Element<Button> btnSell{this, "btnSell"}, btnCommit{this, "btnCommit"};
  Element<Node> power{this, "power"};
  Element<Text> txtPower{this, "txtPower"};
  Element<Image> imgUp{this, "imgUp"};
};

SCREEN(MinecavesOpenUI)
