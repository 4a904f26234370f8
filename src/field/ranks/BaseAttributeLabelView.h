/*
 * One line of a before-and-after list: the caller hands over three finished strings and they are
 * written unchanged, so localizing and number formatting happen before SetData.
 */
#pragma once

#include <string>

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// An attribute before and after a rise.
class BaseAttributeLabelView : public ElementHost {
  COMPONENT(BaseAttributeLabelView, ElementHost)
 public:
  void SetData(const std::string& name, const std::string& before, const std::string& after) {
    Name->SetText(name);
    Before->SetText(before);
    After->SetText(after);
  }

 private:
  Element<Text> Name{this, "Name"}, Before{this, "Before"}, After{this, "After"};
};
