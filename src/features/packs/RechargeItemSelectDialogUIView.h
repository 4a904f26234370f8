/*
 * Declares the dialog for filling the slots of a selectable pack. OnShow takes one list of options
 * for each slot, and the finished choice leaves through OnConfirm, so the dialog itself needs no
 * knowledge of the pack or of its purchase.
 */
#pragma once

#include "engine/ui/Text.h"
#include "features/packs/RechargePackageItem.h"
#include "ui/UIContext.h"
#include "ui/common/PropsCells.h"

// Lets the player pick one item from each of one or two groups of a selectable pack.
class RechargeItemSelectDialogUIView : public UIView {
  COMPONENT(RechargeItemSelectDialogUIView, UIView)
 public:
  // To be set by the opener once the view exists. RechargePackageTabView::Choose does so in
  // OnViewCreated, stores the list under the pack's id and redraws the cards.
  std::function<void(const PackChoice&)> OnConfirm;

 protected:
  // The options are texts such as "10001:500".
  void OnShow(List<std::string> first, List<std::string> second = {});
  void OnStart() override;

 private:
  void InitGroup(const List<std::string>& options, PropsWithAnimNoName* tile, Node* container);
  void Pick(PropsWithAnimNoName& option, PropsWithAnimNoName& tile);
  void ClearItemState(Node* parent);
  void SwitchTo2(bool is2);
  bool IsChoiceComplete() const;
  void SellBtnClick();

  Element<PropsWithAnimNoName> item1{this, "Item1Btn"}, item2{this, "Item2Btn"};
  Element<Node> item1Container{this, "Item1Container"}, item2Container{this, "Item2Container"};
  Element<Node> item1View{this, "Item1View"}, item2View{this, "Item2View"};
  Element<Text> propname{this, "propname"}, propdesc{this, "propdesc"};
  Element<Button> ConfirmBtn{this, "ConfirmBtn"};
  List<std::string> data, data2;
};

SCREEN(RechargeItemSelectDialogUI, .Layer = UILayer::Middle)
