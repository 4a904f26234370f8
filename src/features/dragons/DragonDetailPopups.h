#pragma once

#include "engine/ui/Text.h"
#include "features/backpack/DetailPopup.h"

// A bubble with a dragon's name and character.
class DargonDetailPopupUIView : public DetailPopup {
  COMPONENT(DargonDetailPopupUIView, DetailPopup)
 protected:
  void OnShow(Ref<Node> tapped, std::string title, std::string content);
  void OnStart() override { PlaceBox(200); }

 private:
  Element<Text> TitleText{this, "TitleText"}, DescriptionText{this, "DescriptionText"};
};

SCREEN(DargonDetailPopupUI, .ScreenFillRate = 0)

// A bubble that explains a bonus entry.
class DargonSkillDetailPopupUIView : public DetailPopup {
  COMPONENT(DargonSkillDetailPopupUIView, DetailPopup)
 protected:
  void OnShow(Ref<Node> tapped, std::string title, std::string content, int32_t level);
  void OnStart() override { PlaceBox(150); }

 private:
  Element<Text> TitleText{this, "TitleText"}, AmountText{this, "AmountText"},
      DescriptionText{this, "DescriptionText"};
};

SCREEN(DargonSkillDetailPopupUI, .Layer = UILayer::Top, .ScreenFillRate = 0)
