#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"

// The filter of the automatic build. A dropdown is saved as it changes, the check boxes only when
// the build is started.
class DragonSoulAutoOpenUIView : public UIView {
  COMPONENT(DragonSoulAutoOpenUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void FillOptions();
  void RestoreBoxes();
  void ShowSummary();
  void RequireCard();
  void ShowCard();
  void StartBtnClick();

  Element<Dropdown> QualityDropdown{this, "QualityDropdown"}, rateList{this, "Dropdown1.1"},
      resistanceList{this, "Dropdown1.2"}, skillList{this, "Dropdown2.2"};
  Element<Toggle> CheckBoxAttr1{this, "CheckBoxAttr1"}, CheckBoxAttr2{this, "CheckBoxAttr2"},
      CheckBoxPower{this, "CheckBoxPower"}, CheckAND{this, "CheckAND"}, CheckOR{this, "CheckOR"},
      CheckBoxAccelrate{this, "CheckBoxAccelrate"};
  Element<Text> CheckBoxAccelrateRightText{this, "CheckBoxAccelrateRightText"},
      summary{this, "summary"};
  Element<Node> CheckerAccelerationRow{this, "CheckerAccelerationRow"};
  Element<Button> CommitBtn{this, "CommitBtn"};
};

SCREEN(DragonSoulAutoOpenUI)
