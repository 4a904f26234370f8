#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "features/mine/Mine.h"
#include "ui/UIContext.h"
#include "ui/attributes/AttributeOverview.h"

// An attribute of a worn part, or the level from which parts have one in that place.
class MinecavesDetailAttrItem : public UIView {
  COMPONENT(MinecavesDetailAttrItem, UIView)
 public:
  void SetData(TreasureData::TreasurePart& part, size_t place);

 private:
  Element<Text> txtName{this, "txtName"}, txtValue{this, "txtValue"};
};

// The details of a worn part.
class MinecavesInfoDetailUIView : public UIView {
  COMPONENT(MinecavesInfoDetailUIView, UIView)
 protected:
  void OnShow(Mine::Part shown) { part = shown; }
  void OnStart() override;

 private:
  Mine::Part part;
  Element<Image> imgIcon{this, "imgIcon"}, imgBorder{this, "imgBorder"};
  Element<Text> txtPartName{this, "txtPartName"}, txtName{this, "txtName"},
      txtLevel{this, "txtLevel"};
  Element<Node> attributes{this, "attributes"};
};

SCREEN(MinecavesInfoDetailUI, .Layer = UILayer::Top, .IsSnapshot = true)

// Tells what rune dust is for, and offers the way to the runes.
class FuyunConfirmDialogUIView : public UIView {
  COMPONENT(FuyunConfirmDialogUIView, UIView)
 public:
  // Closing the dialog gives no answer.
  std::function<void(bool isConfirmed)> ActionCallback;

 protected:
  void OnStart() override;

 private:
  void Reply(bool isConfirmed);

  Element<Text> Countext{this, "Countext"}, Desc{this, "Desc"};
  Element<Button> Confirm{this, "Confirm"}, CancelBtn{this, "CancelBtn"};
};

SCREEN(FuyunConfirmDialogUI)

// All that the mine adds to the hero, and the skills of the suits.
class MinecavesAttributeDetailUIView : public UIView {
  COMPONENT(MinecavesAttributeDetailUIView, UIView)
 protected:
  void OnStart() override;

 private:
  Element<AttributeOverview> overview{this, "overview"};
};

SCREEN(MinecavesAttributeDetailUI, .Layer = UILayer::Middle)
