#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/StateSwitcher.h"
#include "engine/ui/Text.h"
#include "field/equipment/DragonInfo.h"
#include "ui/UIContext.h"

// Asks what becomes of a new piece. Opened with it and the one that is worn in its slot, if any. A
// piece that is neither worn nor sold stays on the battlefield.
class ChestOpenUIView : public UIView {
  COMPONENT(ChestOpenUIView, UIView)
 public:
  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnShow(Ptr<EquipmentData> piece, Ptr<EquipmentData> worn = {});
  void OnStart() override;

 private:
  Routine Report();
  void Tell(const char* event) const;
  void ShowPower();
  void SellBtnClick();
  void CommitBtnClick();
  void SellAction();
  void CommitAction();
  void Confirm(const char* question, void (ChestOpenUIView::*action)());

  Element<Button> SellBtn{this, "SellBtn"}, CommitBtn{this, "CommitBtn"};
  Element<DragonInfo> OldDragonInfo{this, "OldDragonInfo"}, NewDragonInfo{this, "NewDragonInfo"};
  Element<Text> PowerText{this, "PowerText"};
  Element<StateSwitcher> powerMark{this, "powerMark"};
  Element<Node> finaAnim{this, "finaAnim"};
  Element<Node> nothingWorn{this, "nothingWorn"};
  Ptr<EquipmentData> oldDragonData, newDragonData;
};

SCREEN(ChestOpenUI, .ScreenFillRate = 0, .OverrideSorting = true, .SortingOrder = 11)
