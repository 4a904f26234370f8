#pragma once

#include "features/runes/RuneCells.h"
#include "progress/redpoints/RedPointDisplay.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/Tabs.h"

// The runes of a type, or all for type 0: the worn ones, then the owned, then those that can be
// unlocked.
List<Ptr<SymbolConfig>> SortedRunes(int32_t type);

// The place of the worn rune of one type.
class RuneStoneHole : public ElementHost {
  COMPONENT(RuneStoneHole, ElementHost, index)
 public:
  std::function<void(int32_t type)> OnSelectHoleAction;

  void ShowWornRune();
  void ShowSelect(int32_t type) { imgSelected->SetEnabled(type == index); }

 protected:
  void OnStart() override;

 private:
  int32_t index = 0;  // the type
  Ptr<SymbolConfig> worn;
  Element<Button> btnOp{this, "btnOp"};
  Element<Image> imgSelected{this, "imgSelected"};
  Element<RuneStoneEquip> runeStoneEquip{this, "runeStoneEquip"};
};

class RuneStoneContentItem : public UIView {
  COMPONENT(RuneStoneContentItem, UIView)
 public:
  void Show(const Ptr<SymbolConfig>& row);

 private:
  Element<RuneStoneEquip> runeStoneEquip{this, "runeStoneEquip"};
  Element<Image> imgOn{this, "imgOn"}, imgWornTile{this, "imgWornTile"};
  Element<RedPointDisplay> redPoint{this, "redPoint"};
  Element<Text> txtName{this, "txtName"};
};

// The page with the hero, the worn runes and the list of all.
class RuneStonesContent : public UIView {
  COMPONENT(RuneStonesContent, UIView)
 protected:
  void OnStart() override;
  // Fragments that were drawn on another page may have changed the order.
  void OnActivate() override { Refresh(); }

 private:
  void SelectType(int32_t type);
  void Refresh();

  int32_t selectedType = 0;
  Element<Button> btnCodex{this, "btnCodex"};
  ListOf<RuneStoneContentItem> loopScroll{this, "loopScroll"};
  Element<TabBarGroup> runeTypeGroup{this, "runeTypeGroup"};
  Element<RuneStoneHole> holes[4] = {{this, "runeStoneHole_1"},
                                     {this, "runeStoneHole_2"},
                                     {this, "runeStoneHole_3"},
                                     {this, "runeStoneHole_4"}};
};

// The same page as a screen of its own.
class RuneStonesUIView : public UIView {
  COMPONENT(RuneStonesUIView, UIView)
};
SCREEN(RuneStonesUI, .ScreenFillRate = 100)
