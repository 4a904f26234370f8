#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// Stands on the text of an attribute's value, and knows its label.
class AttributeValue : public ElementHost {
  COMPONENT(AttributeValue, ElementHost)
 public:
  Element<Text> TitleText{this, "TitleText"};
};

// The parts of a row that describes an ability, for the screen that fills it.
class AbilityValue : public Component {
  COMPONENT(AbilityValue, Component, valueText, descText, titleText, icon, upBg, downBg)
 public:
  Ref<Text> valueText, descText, titleText;
  Ref<Image> icon, upBg, downBg;
};
