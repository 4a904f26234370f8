#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "foundation/config/Companions.h"

// A talent's cell. View files write <TalentCell/>, and choose there which of its marks can be seen.
class TalentItem : public ElementHost {
  COMPONENT(TalentItem, ElementHost)
 public:
  // Sets every element from the player's state.
  void Show(const Ptr<TalentConfig>& row);
  // Shows only the picture in its frame, in full colour.
  void ShowPortrait(const TalentConfig& row);
  void ShowSelected(bool isSelected) { SelectMask->SetActive(isSelected); }

 private:
  Element<Image> TeamIcon{this, "TeamIcon"}, TalenIcon{this, "TalenIcon"};
  Element<Image> NoFullBar{this, "NoFullBar"};
  Element<Text> LevelText{this, "LevelText"}, ShuipianText{this, "ShuipianText"};
  Element<Node> SelectMask{this, "SelectMask"}, TipsMask{this, "TipsMask"};
  Element<Node> LevelMask{this, "LevelMask"}, UnlockMask{this, "UnlockMask"};
  Element<Node> FullBar{this, "FullBar"};
};

// A row with the name and the value of a bonus.
class TalentBonus : public ElementHost {
  COMPONENT(TalentBonus, ElementHost)
 public:
  struct Line {
    std::string name, value;
    bool risesNext = false;
    float fontSize = 0;  // 0 keeps that of the view file
  };
  void Show(const Line& line);

 private:
  Element<Text> nameText{this, "nameText"}, valueText{this, "valueText"};
  Element<Node> upImage{this, "upImage"};
};
