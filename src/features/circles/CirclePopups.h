#pragma once

#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// The resistances of the circles' star, beside those of the next one.
class FaZhenDetailsUIView : public UIView {
  COMPONENT(FaZhenDetailsUIView, UIView)
 protected:
  void OnStart() override;

 private:
  Element<Node> stars{this, "stars"}, AFKObject{this, "AFKObject"};
  Element<Image> FaZhenIcon{this, "FaZhenIcon"};
  Element<Text> LevelText{this, "LevelText"}, AfkText{this, "AfkText"},
      AfkNextText{this, "AfkNextText"}, CurAttributes{this, "CurAttributes"};
};

SCREEN(FaZhenDetailsUI, .Layer = UILayer::Top)

// Celebrates a new star.
class FaZhenTuPoUIView : public UIView {
  COMPONENT(FaZhenTuPoUIView, UIView)
 protected:
  void OnStart() override;

 private:
  Element<Node> stars{this, "stars"};
  Element<Image> FaZhenIcon{this, "FaZhenIcon"};
};

SCREEN(FaZhenTuPoUI, .OverrideSorting = true, .SortingOrder = 11, .Kind = ScreenKind::Gain)
