#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/TextInput.h"
#include "ui/UIContext.h"
#include "ui/widgets/PriceLabel.h"

struct UnionData;

// Gives the guild a new name, for gems.
class UnionNameConfirmUIView : public UIView {
  COMPONENT(UnionNameConfirmUIView, UIView)
 protected:
  void OnShow(Ptr<UnionData> guild) { data = std::move(guild); }
  void OnStart() override;

 private:
  void ConfirmBtnClick();

  Ptr<UnionData> data;

  Element<Image> UnionIcon{this, "UnionIcon"};
  Element<TextInput> NameInputField{this, "NameInputField"};
  Element<PriceLabel> CostText{this, "CostText"};
  Element<Button> ConfirmBtn{this, "ConfirmBtn"};
};
SCREEN(UnionNameConfirmUI)
