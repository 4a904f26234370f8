#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// The title that a player wears, or else the name of the player's rank. View files write
// <TitleBar/>.
class LevelTitleBar : public ElementHost {
  COMPONENT(LevelTitleBar, ElementHost)
 public:
  void SetTitleData(int32_t title, int32_t stage);

 private:
  Element<Image> Icon{this, "Icon"};
  Element<Text> TitleText{this, "TitleText"};
};
