#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"

// Lets the player set the rules of the automatic mode, and starts it.
class ChestAutoOpenUIView : public UIView {
  COMPONENT(ChestAutoOpenUIView, UIView)
 public:
  bool OnCloseTap() override;

 protected:
  void OnStart() override;

 private:
  void ShowLimits();
  void RestoreBoxes();
  bool CheckTicketStop() const;
  bool CheckMonthlyCard() const;
  void ChangeAmount(int32_t step);
  void ShowAmount();
  void ShowSummary();
  void SaveSettings();

  Element<Toggle> CheckBoxAttr1{this, "CheckBoxAttr1"}, CheckBoxAttr2{this, "CheckBoxAttr2"},
      CheckAND{this, "CheckAND"}, CheckOR{this, "CheckOR"}, CheckBoxPower{this, "CheckBoxPower"},
      CheckBoxTicket{this, "CheckBoxTicket"}, CheckBoxAccelrate{this, "CheckBoxAccelrate"},
      CheckBoxAttrConsume{this, "CheckBoxAttrConsume"};
  Element<Dropdown> QualityDropdown{this, "QualityDropdown"}, secondary1{this, "Dropdown1.1"},
      tertiary1{this, "Dropdown1.2"}, secondary2{this, "Dropdown2.1"},
      tertiary2{this, "Dropdown2.2"};
  Element<Button> lessBtn{this, "ConsumeMinusBtn"}, moreBtn{this, "ConsumeAddBtn"},
      beginBtn{this, "CommitBtn"};
  Element<Text> ConsumeAmountText{this, "ConsumeAmountText"},
      MaxConsumeAmountText{this, "MaxConsumeAmountText"}, MultipleTipText{this, "MultipleTipText"},
      speedNeeds{this, "speedNeeds"}, ticketNeeds{this, "ticketNeeds"}, summary{this, "summary"};
  Element<Node> accelerationRow{this, "accelerationRow"};

  int32_t amount = 1, maxConsumeCount = 1;  // draws for each kill
  int32_t lowestQuality = 1;                // on the list
};

SCREEN(ChestAutoOpenUI)
