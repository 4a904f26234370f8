#pragma once

#include "features/runes/RuneCells.h"
#include "progress/redpoints/RedPointDisplay.h"
#include "ui/lists/ListOf.h"

// A rune in the row of its suit.
class RuneCodexEquip : public ElementHost {
  COMPONENT(RuneCodexEquip, ElementHost)
 public:
  void SetData(int32_t slot, const SymbolConfig& row);

 protected:
  void OnStart() override;

 private:
  int32_t index = 0, symbolId = 0;
  Element<Button> btnOp{this, "btnOp"};
  Element<RuneStoneEquip> cell{this, "runeStoneEquipSamll"};
};

// A suit with its runes, its bonus and what its next level needs.
class RuneCodexAlertItem : public UIView {
  COMPONENT(RuneCodexAlertItem, UIView)
 public:
  void Show(const Ptr<SymbolSuitConfig>& suit, int32_t place);

 protected:
  void OnStart() override;

 private:
  int32_t index = 0, suitId = 0;
  Element<RuneCodexEquip> slots[4] = {{this, "runeCodexEquip_1"},
                                      {this, "runeCodexEquip_2"},
                                      {this, "runeCodexEquip_3"},
                                      {this, "runeCodexEquip_4"}};
  Element<Text> txtName{this, "txtName"}, txtAttribute{this, "txtAttribute"},
      txtOperation{this, "txtOperation"}, txtUnLock{this, "txtUnLock"};
  Element<Button> btnOperation{this, "btnOperation"}, btnTips{this, "btnTips"};
  Element<RedPointDisplay> redPoint{this, "redPoint"};
};

class RuneCodexAlertUIView : public UIView {
  COMPONENT(RuneCodexAlertUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<RuneCodexAlertItem> loopScroll{this, "loopScroll"};
};
SCREEN(RuneCodexAlertUI, .Layer = UILayer::Top)

// One level of a suit. The star that it needs is also taken as its number.
class RuneCodexCombineDetailItem : public ElementHost {
  COMPONENT(RuneCodexCombineDetailItem, ElementHost)
 public:
  struct Level {
    Ptr<SymbolSuitConfig> suit;
    int32_t number = 0;
    bool isReached = false;
  };
  void Show(const Level& level);

 private:
  Element<Text> txtTitle{this, "txtTitle"}, txtAttribute{this, "txtAttribute"},
      txtOpenState{this, "txtOpenState"};
  Element<Node> reached{this, "reached"};
};

// All levels of the suit at a place of the table.
class RuneCodexCombineDetailUIView : public UIView {
  COMPONENT(RuneCodexCombineDetailUIView, UIView)
 protected:
  void OnShow(int32_t index, int32_t suitId);

 private:
  ListOf<RuneCodexCombineDetailItem> levels{this, "levels"};
};
SCREEN(RuneCodexCombineDetailUI, .Layer = UILayer::Top, .ScreenFillRate = 0,
       .HideDragonGrid = false)

// What a rune gives now, and at its best.
class RuneCodexDetailUIView : public UIView {
  COMPONENT(RuneCodexDetailUIView, UIView)
 protected:
  void OnShow(int32_t slot, int32_t symbolId);

 private:
  Element<RuneStoneEquip> cell{this, "runeStoneEquipSamll"};
  Element<Image> imgGenie{this, "imgGenie"};
  Element<Text> txtName{this, "txtName"}, txtCurrentDetail{this, "txtCurrentDetail"},
      txtMaxLevel{this, "txtMaxLevel"}, txtPutonDetail{this, "txtPutonDetail"},
      txtMaxPutonDetail{this, "txtMaxPutonDetail"};
};
SCREEN(RuneCodexDetailUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false)
