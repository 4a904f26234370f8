#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "features/equipment/DragonInfo.h"
#include "ui/UIContext.h"

// The compare dialog: it asks whether a new piece is equipped or sold. It is opened with that piece
// and the one worn in its slot; for an empty slot there is the view "ChestOpenFirstUIView".
// Closing the dialog leaves the piece pending.
class ChestOpenUIView : public UIView {
  COMPONENT(ChestOpenUIView, UIView)
 public:
  bool OnCloseTap() override;
  // These pieces are equipped with the new one.
  void SetOthers(List<Ptr<EquipmentData>> pieces);

 protected:
  void OnShow(Ptr<EquipmentData> piece, Ptr<EquipmentData> worn = {});
  void OnStart() override;

 private:
  Routine ReportOpening();
  void FindPieceAnew();
  void ShowPieces();
  void LogAnalytics(const char* event) const;
  void ShowPower();
  void SellBtnClick();
  void CommitBtnClick();
  void SellAction();
  void CommitAction();
  void AskToConfirm(const char* question, void (ChestOpenUIView::*action)());

  Element<Button> SellBtn{this, "SellBtn"}, CommitBtn{this, "EquipCommitBtn"};
  Element<DragonInfo> OldDragonInfo{this, "OldDragonInfo", true},
      NewDragonInfo{this, "NewDragonInfo"};
  Element<Text> PowerText{this, "PowerText"}, OthersText{this, "OthersText"};
  Element<Node> finaAnim{this, "finaAnim"}, powerLoss{this, "powerLoss"};
  Ptr<EquipmentData> oldDragonData, newDragonData;
  List<Ptr<EquipmentData>> others;
};

SCREEN(ChestOpenUI, .ScreenFillRate = 0, .OverrideSorting = true, .SortingOrder = 11,
       .IsSnapshot = true)
