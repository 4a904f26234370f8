/*
 * Declares the dialog that takes a new guild name and sends it when ConfirmBtn is clicked, with
 * the price and the player's gems in view.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/TextInput.h"
#include "ui/UIContext.h"
#include "ui/widgets/PriceLabel.h"

// Gives the guild a new name, for gems.
class UnionNameConfirmUIView : public UIView {
  COMPONENT(UnionNameConfirmUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ConfirmBtnClick();

  // Follows the guild's Logo when the guild record is updated.
  Element<Image> UnionIcon{this, "UnionIcon"};
  Element<TextInput> NameInputField{this, "NameInputField"};
  Element<PriceLabel> CostText{this, "CostText"};
  Element<Text> txtOwned{this, "txtOwned"};
  Element<Button> ConfirmBtn{this, "ConfirmBtn"};
};
SCREEN(UnionNameConfirmUI)
