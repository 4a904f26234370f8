#pragma once

#include "engine/ui/Text.h"
#include "ui/lists/ListOf.h"

struct DragonExploringStatus;

// A dragon that can be dispatched, or in grey a kind that the player lacks.
class ArrangeDragonItem : public LoopSelectableItem {
  COMPONENT(ArrangeDragonItem, LoopSelectableItem)
 public:
  void Show(const Ptr<DragonExploringStatus>& dragon);
  void ShowSelected(bool selected) override { imgSelected->SetActive(selected); }

  Element<Node> imgDouble{this, "imgDouble"};

 protected:
  void OnCreate() override;

 private:
  Element<Button> btnSelect{this, "btnSelect"};
  Element<Node> imgSelected{this, "imgSelected"}, textSending{this, "textSending"};
  Element<Image> imgDragon{this, "imgDragon"}, imgBorder{this, "imgBorder"};
  Element<Image> imgElent{this, "imgElent"};
  Element<Text> txtName{this, "txtName"}, txtEfficiency{this, "txtEfficiency"};
};

// Lets the player choose the dragon for a slot of the valley.
class ArrangeDragonUIView : public UIView {
  COMPONENT(ArrangeDragonUIView, UIView)
 public:
  void OnShow(int32_t areaRowId, int32_t areaId, int32_t pos);

 private:
  void Dispatch(int32_t areaRowId, int32_t pos);

  ListOf<ArrangeDragonItem> dragons{this, "loopScroll"};
  Element<Button> btnConfirm{this, "btnConfirm"};
};

SCREEN(ArrangeDragonUI, .Layer = UILayer::Top, .ScreenFillRate = 0)
