#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"

// The filter of the automatic dig. A dropdown is saved as it changes, the check boxes only when
// the dig is started.
class MinecavesAutoUIView : public UIView {
  COMPONENT(MinecavesAutoUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void FillOptions();
  void RestoreBoxes();
  void ShowSummary();
  void RequireCard();
  void ShowCardTexts();
  void StoreBoxes();
  void Commit();

  Element<Dropdown> qualityList{this, "dropdownQ"}, rateList{this, "dropdown1_1"},
      resistanceList{this, "dropdown1_2"}, skillList{this, "dropdown2_2"};
  Element<Toggle> attributeBox{this, "checkBox4OrAttr1"}, skillBox{this, "checkBox4OrAttr2"},
      powerBox{this, "checkBox4Power"}, andBox{this, "checkBox4And"}, orBox{this, "checkBox4Or"},
      accelerationBox{this, "checkBoxAccelrate"};
  Element<Text> txtRight{this, "txtRight"}, txtMultiple{this, "txtMultiple"},
      summary{this, "summary"};
  Element<Node> accelerationRow{this, "accelerationRow"};
  Element<Button> btnAutoCommit{this, "btnAutoCommit"};
};

SCREEN(MinecavesAutoUI, .Layer = UILayer::Middle)
