#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

struct AppearanceConfig;

// The plate of the title that a player wears, or else the name of the player's rank. View files
// write <TitleBar/>.
class LevelTitleBar : public ElementHost {
  COMPONENT(LevelTitleBar, ElementHost)
 public:
  void SetTitleData(int32_t title, int32_t stage);
  // Shows the first rank.
  void Reset();

 private:
  void ShowTitle(const AppearanceConfig& title);
  void ShowRank(int32_t rankId);

  Element<Image> Icon{this, "Icon"};
  Element<Text> TitleText{this, "TitleText"};
  Element<Text> PlateText{this, "PlateText"};  // the title's name, written on its plate
};

// Only the plate of a title, or nothing. View files write <TitlePlate/>.
class WornTitle : public ElementHost {
  COMPONENT(WornTitle, ElementHost)
 public:
  // Hides itself for 0, and for a title that is unknown or has no plate.
  void Show(int32_t title);

 private:
  Element<LevelTitleBar> plate{this, "plate"};
};
