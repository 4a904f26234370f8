/*
 * Declares the crew screen, its rows, and a second screen that reuses the first one's class and
 * asset. ShowCrew picks the nodes and the list draws them through the row's Show, after which a
 * row keeps its own time.
 */
#pragma once

#include "engine/ui/Slider.h"
#include "features/avatars/RoleDetailManager.h"
#include "ui/common/PropsUI.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/PriceLabel.h"

struct CollectionData;
struct ResCollectionData;

// A node on which the player's sailors pull. The player stands on the left, whoever owns the bay.
class ShanGuStaffListItem : public ElementHost {
  COMPONENT(ShanGuStaffListItem, ElementHost)
 public:
  void Show(const Ptr<CollectionData>& shown);

 private:
  void OnCreate() override;
  // Tied to activation rather than to Show, so giving the row another node doesn't start a second
  // countdown.
  void OnActivate() override { Start(CountDown()); }
  void ShowSides();
  // Show calls this as well, so that a reused row doesn't keep the old node's time until the next
  // tick.
  void ShowTime();
  Routine CountDown();
  void Recall();

  Element<Button> CancalBtn{this, "CancalBtn"}, GoBtn{this, "GoBtn"};
  Element<Text> WorkingCountText{this, "WorkingCountText"},
      WorkingTimeText{this, "WorkingTimeText"}, OthersRoleText{this, "OthersRoleText"},
      OtherCountText{this, "OtherCountText"}, OthersTimeText{this, "OthersTimeText"};
  Element<Node> sides{this, "Sides"}, RightObject{this, "RightObject"},
      NoneObject{this, "NoneObject"}, LeftArrow{this, "LeftArrow"}, RightArrow{this, "RightArrow"};
  Element<RoleDetailManager> AvatarUI{this, "AvatarUI"};
  Element<PropsUI> cell{this, "ShanGuSnatchPackItem"};
  // Null until the first Show. The button handlers use it unchecked.
  Ptr<CollectionData> data;
};

// The player's crew: how tired it is, where it works, and what another sailor costs.
class ShanGuStaffUIView : public UIView {
  COMPONENT(ShanGuStaffUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void Reload();
  void ShowCrew(const ResCollectionData& own);
  // Also called on its own when the SeaFrog count changes, so it mustn't rely on ShowCrew.
  void ShowHire(const ResCollectionData& own);
  void Hire();

  Element<Image> StaffIcon{this, "StaffIcon"};
  Element<Slider> PowerProgress{this, "PowerProgress"};
  Element<Text> AllWorkerText{this, "AllWorkerText"}, FreeWorkerText{this, "FreeWorkerText"},
      BuyBtnText{this, "BuyBtnText"};
  Element<Button> BuyBtn{this, "BuyBtn"}, SnatchBtn{this, "SnatchBtn"};
  Element<PriceLabel> BuyCostObject{this, "BuyCostObject"};
  Element<Node> EmptyTipsView{this, "EmptyTipsView"};
  ListOf<ShanGuStaffListItem> rows{this, "ScrollViewObject"};
  // In SeaFrog, from the last data that named a cost; 0 before that.
  int64_t price = 0;
};
SCREEN(ShanGuStaffUI)

class ShanGuStaffInOtherUIView : public ShanGuStaffUIView {
  COMPONENT(ShanGuStaffInOtherUIView, ShanGuStaffUIView)
};
SCREEN(ShanGuStaffInOtherUI, .AssetKey = "ShanGuStaffUIView")
